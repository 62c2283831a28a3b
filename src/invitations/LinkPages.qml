import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shows the contacts and groups to which links in a chat lead.
Item {
    id: pages

    required property ChatStore store
    required property Conversation room

    LinkPagesModel {
        room: pages.room
        windowActive: pages.Window.active
        onInvitationWanted: address => sheet.createObject(pages, { link: address }).open()
        onGroupWanted: invitation => card.createObject(pages, { invitation: invitation }).openAt(pages)
    }

    Component {
        id: sheet

        InvitationSheet {
            store: pages.store
            closePolicy: way.busy ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside
            onClosed: destroy()
        }
    }

    Component {
        id: card

        Popover {
            id: popover

            required property string invitation

            onClosed: destroy()

            contentItem: InvitationCard {
                room: pages.room
                invitation: popover.invitation
            }
        }
    }
}
