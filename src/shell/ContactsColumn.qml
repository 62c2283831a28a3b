import QtQuick
import Vyn

/// The page of the contact who is chosen, or a quiet place with the way to a new one.
FocusScope {
    id: column

    required property WindowNavigation navigation
    readonly property ContactsStore directory: navigation.directory

    /// The chats show names that have changed.
    signal refreshing

    Column {
        anchors.centerIn: parent
        spacing: Theme.space16
        visible: column.directory.selectedID === ""
        onVisibleChanged: {
            if (visible)
                add.focus = true;
        }

        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            size: 40
            name: "person.2"
            color: Theme.tertiary
        }

        Button {
            id: add

            focus: true
            kind: Button.Glass
            icon.name: "person.badge.plus"
            text: qsTr("Add contact")
            onClicked: column.navigation.addContacts()
        }
    }

    // Each person gets a page of their own.
    Repeater {
        model: column.directory.selectedID === "" ? [] : [column.directory.selectedID]

        ContactView {
            anchors.fill: parent
            directory: column.directory
            chats: column.navigation.chats
            meeting: column.navigation.meeting.running
            onMessageWanted: subject => column.navigation.open(subject)
            onRenamed: column.refreshing()
            // It takes the keyboard from what was there.
            Component.onCompleted: focus = true
        }
    }
}
