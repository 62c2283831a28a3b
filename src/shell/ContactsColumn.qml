import QtQuick
import Vyn

/// The page of the selected contact, or a placeholder with a button to add contacts.
FocusScope {
    id: column

    required property WindowNavigation navigation
    readonly property ContactsStore directory: navigation.directory

    /// Emitted after a contact was renamed, because the chats show the name, too.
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

    // Create a new page for each person.
    Repeater {
        model: column.directory.selectedID === "" ? [] : [column.directory.selectedID]

        ContactView {
            anchors.fill: parent
            directory: column.directory
            chats: column.navigation.chats
            openingChat: column.navigation.openingChat.running
            onMessageWanted: subject => column.navigation.open(subject)
            onRenamed: column.refreshing()
            // Takes the focus from the previous page.
            Component.onCompleted: focus = true
        }
    }
}
