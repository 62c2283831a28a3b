import QtQuick
import Vyn

/// The sheets by which the main window leads to new chats.
Item {
    id: sheets

    required property WindowNavigation navigation

    Connections {
        target: sheets.navigation

        function onNewChatWanted() {
            people.active = true;
            people.item.open();
        }

        function onInvitationsWanted() {
            invitations.createObject(sheets).open();
        }

        function onCodeWanted() {
            code.createObject(sheets).open();
        }
    }

    // Asked for from many places: there is only one at a time.
    Loader {
        id: people

        active: false

        sourceComponent: ChatPeople {
            store: sheets.navigation.chats
            onFinished: sheets.navigation.revealSelection()
            onClosed: people.active = false
        }
    }

    Component {
        id: invitations

        ReceivedInvitations {
            store: sheets.navigation.chats
            onClosed: destroy()
        }
    }

    Component {
        id: code

        InvitationSheet {
            store: sheets.navigation.chats
            directory: sheets.navigation.directory
            onClosed: destroy()
        }
    }
}
