import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shows the contacts and groups to which links in a chat lead.
Item {
    id: pages

    required property ChatStore store
    required property Conversation conversation

    LinkPagesModel {
        conversation: pages.conversation
        windowActive: pages.Window.active
        onInvitationWanted: address => sheet.createObject(pages, { values: { store: pages.store, link: address, closing: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside } }).begin()
        onGroupWanted: invitation => card.make(pages, { invitation: invitation }).openAt(pages)
    }

    Component {
        id: sheet

        LazySheet {
            view: "InvitationSheet"
        }
    }

    PopupFactory {
        id: card

        Popover {
            id: popover

            required property string invitation

            contentItem: LazyView {
                view: "InvitationCard"
                values: ({ conversation: pages.conversation, invitation: popover.invitation })
            }
        }
    }
}
