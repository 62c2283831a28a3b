import QtQuick
import Vyn

/// The sheets of the main window for starting new chats.
Item {
    id: sheets

    required property WindowNavigation navigation
    /// The sheet can be requested from many places, but only one may be open.
    property LateSheet people: null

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

        LateSheet {
            view: "ChatPeople"
            values: ({ store: sheets.navigation.chats })
            handlers: ({ finished: () => sheets.navigation.revealSelection() })
            onClosed: sheets.people = null
        }
    }

    Component {
        id: invitations

        LateSheet {
            view: "ReceivedInvitations"
            values: ({ store: sheets.navigation.chats })
        }
    }

    Component {
        id: newVyn

        LateSheet {
            view: "CreateVynView"
            values: ({ store: sheets.navigation.chats })
            handlers: ({ finished: () => sheets.navigation.revealSelection() })
        }
    }

    Component {
        id: code

        LateSheet {
            view: "InvitationSheet"
            values: ({ store: sheets.navigation.chats, directory: sheets.navigation.directory })
        }
    }

    Component {
        id: vyns

        LateSheet {
            view: "VynInfoPanel"
            values: ({ store: sheets.navigation.chats })
        }
    }
}
