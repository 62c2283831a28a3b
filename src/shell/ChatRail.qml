import QtQuick
import Vyn

/// The narrow column at the left edge of the window, which selects the list beside it and opens the account's
/// menu.
Item {
    id: rail

    required property WindowNavigation navigation
    required property AppStateViewModel model

    /// Emitted when the person has selected a list.
    signal chosen

    Accessible.role: Accessible.ToolBar
    Accessible.name: qsTr("Sections")

    Rectangle {
        anchors.fill: parent
        color: Theme.rail
    }

    DragArea {
        anchors.fill: parent
    }

    // Below the window's buttons
    Column {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 60
        spacing: Theme.space6

        RailButton {
            text: qsTr("Chats")
            icon.name: VynIcon.chats
            selectedIcon: VynIcon.chatsFilled
            selected: !rail.navigation.people
            keys: "Ctrl+1"
            onClicked: {
                rail.navigation.showChats();
                rail.chosen();
            }
        }

        RailButton {
            text: qsTr("Contacts")
            icon.name: VynIcon.people
            selectedIcon: VynIcon.peopleFilled
            selected: rail.navigation.people
            keys: "Ctrl+2"
            onClicked: {
                rail.navigation.showContacts();
                rail.chosen();
            }
        }

        RailButton {
            text: qsTr("Saves")
            icon.name: VynIcon.saves
            keys: "Ctrl+3"
            onClicked: ProgramWindows.open("saves")
        }

        RailButton {
            text: qsTr("Files")
            icon.name: VynIcon.files
            keys: "Ctrl+4"
            onClicked: ProgramWindows.open("files")
        }

        NotificationBell {
            navigation: rail.navigation
        }
    }

    AccountMenu {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: Theme.space12
        model: rail.model
        navigation: rail.navigation
    }

    Separator {
        anchors.right: parent.right
        height: parent.height
        upright: true
    }
}
