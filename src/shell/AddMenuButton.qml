import QtQuick
import Vyn

/// The button with the menu for new chats, contacts and agents.
RoundButton {
    id: button

    required property WindowNavigation navigation

    size: 38
    text: qsTr("Add")
    icon.name: "plus"
    isOpen: menu.active
    onClicked: {
        menu.active = true;
        menu.item.openUnder(button);
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            implicitWidth: 200
            endsWithControl: true
            gap: 11
            onClosed: menu.active = false

            MenuItem {
                text: qsTr("New chat")
                icon.name: "message"
                shortcutText: qsTr("Ctrl N")
                onTriggered: button.navigation.newChat()
            }

            MenuItem {
                text: qsTr("Ask Vyn…")
                icon.name: "sparkles"
                onTriggered: ProgramWindows.open("ask")
            }

            MenuItem {
                text: qsTr("Add contacts")
                icon.name: "person.badge.plus"
                onTriggered: button.navigation.addContacts()
            }

            MenuItem {
                text: qsTr("Group invitations")
                icon.name: "envelope"
                onTriggered: button.navigation.invitationsWanted()
            }

            MenuItem {
                text: qsTr("Open QR code…")
                icon.name: "qrcode.viewfinder"
                onTriggered: button.navigation.codeWanted()
            }

            MenuItem {
                text: qsTr("Create Vyn")
                icon.name: "sparkles"
                onTriggered: button.navigation.newVynWanted()
            }
        }
    }
}
