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
        onInvitationWanted: address => sheet.createObject(pages, { values: { store: pages.store, link: address } }).begin()
        onGroupWanted: invitation => card.createObject(pages, { invitation: invitation }).openAt(pages)
    }

    Component {
        id: sheet

        LateSheet {
            id: late

            readonly property bool busy: sheet?.way.busy ?? false

            view: "InvitationSheet"

            Binding {
                target: late.sheet
                property: "closePolicy"
                value: late.busy ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside
            }
        }
    }

    Component {
        id: card

        Popover {
            id: popover

            required property string invitation

            onClosed: destroy()

            contentItem: LateView {
                view: "InvitationCard"
                values: ({ room: pages.room, invitation: popover.invitation })
            }
        }
    }
}
