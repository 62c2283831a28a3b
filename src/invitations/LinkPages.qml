import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shows where links in a chat lead inside the program. Pages about people stand under this item.
Item {
    id: pages

    required property ChatStore store
    required property Conversation room

    LinkPagesModel {
        id: link

        room: pages.room
        windowActive: pages.Window.active
        onProfileWanted: looking.openAt(pages)
        onProfileFound: subject => {
            looking.close();
            profile.createObject(pages, { subject: subject }).openAt(pages);
        }
        onInvitationWanted: address => sheet.createObject(pages, { link: address }).open()
        onGroupWanted: invitation => card.createObject(pages, { invitation: invitation }).openAt(pages)
    }

    Popover {
        id: looking

        padding: Theme.space8

        contentItem: Item {
            implicitWidth: link.failed ? 260 : 240
            implicitHeight: link.failed ? problem.implicitHeight : 120

            Spinner {
                anchors.centerIn: parent
                visible: !link.failed
            }

            FailureRow {
                id: problem

                visible: link.failed
                message: qsTr("Couldn’t load profile.")
                onRetried: link.loadProfile()
            }
        }
    }

    Component {
        id: profile

        ProfilePopover {
            store: pages.store
            onClosed: destroy()
        }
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
