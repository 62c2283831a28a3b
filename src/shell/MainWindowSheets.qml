import QtQuick
import Vyn

/// The sheets of the main window for starting new chats.
Item {
    id: sheets

    required property WindowNavigation navigation
    /// The sheet can be requested from many places, but only one may be open.
    property LazySheet people: null

    Connections {
        target: sheets.navigation

        function onNewChatWanted() {
            if (sheets.people) {
                sheets.people.sheet.open();
                return;
            }
            sheets.people = newChat.createObject(sheets);
            sheets.people.begin();
        }

        function onNewChatAbandoned() {
            sheets.people?.sheet.close();
        }

        function onInvitationsWanted() {
            invitations.createObject(sheets).begin();
        }

        function onNewVynWanted() {
            newVyn.createObject(sheets).begin();
        }

        function onCodeWanted() {
            code.createObject(sheets).begin();
        }

        function onVynsWanted() {
            vyns.createObject(sheets).begin();
        }
    }

    Component {
        id: newChat

        LazySheet {
            view: "ChatPeople"
            values: ({ store: sheets.navigation.chats })
            handlers: ({ finished: () => sheets.navigation.revealSelection() })
            onClosed: sheets.people = null
        }
    }

    Component {
        id: invitations

        LazySheet {
            view: "ReceivedInvitations"
            values: ({ store: sheets.navigation.chats })
        }
    }

    Component {
        id: newVyn

        LazySheet {
            view: "CreateVynView"
            values: ({ store: sheets.navigation.chats })
            handlers: ({ finished: () => sheets.navigation.revealSelection() })
        }
    }

    Component {
        id: code

        LazySheet {
            view: "InvitationSheet"
            values: ({ store: sheets.navigation.chats, directory: sheets.navigation.directory })
        }
    }

    Component {
        id: vyns

        LazySheet {
            view: "VynInfoPanel"
            values: ({ store: sheets.navigation.chats })
        }
    }
}
