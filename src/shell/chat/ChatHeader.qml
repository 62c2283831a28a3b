import QtQuick
import Vyn

/// The bar at the top of a chat: its title and notices.
Column {
    id: header

    required property ChatStore store
    required property Conversation conversation
    required property ConversationViewModel model
    readonly property string chatName: title.chatName
    /// A notice is shown below the title, and needs an opaque background.
    readonly property bool hasNotice: notice.visible || invited.visible || offer.shown

    signal infoWanted
    /// Emitted after the profile card of the title has opened a chat.
    signal messaged
    signal searchWanted

    // The height is calculated here because a Column updates it too late for the list, which would then open
    // at a wrong position.
    height: titleBar.height + (notice.visible ? notice.height : 0) + invited.height + offerPlace.height

    Item {
        id: titleBar

        width: parent.width
        height: 52

        DragArea {
            anchors.fill: parent
        }

        ChatTitle {
            id: title

            objectName: "title"
            // Centred, unless the buttons need the space.
            x: Math.round(Math.max(Theme.space8, Math.min((parent.width - width) / 2, controls.x - Theme.space8 - width)))
            width: Math.max(0, Math.min(implicitWidth, controls.x - 2 * Theme.space8))
            anchors.verticalCenter: parent.verticalCenter
            store: header.store
            conversation: header.conversation
            paneWidth: header.width
            onClicked: header.infoWanted()
            onMessaged: header.messaged()
        }

        ChatCalls {
            id: calls

            store: header.store
            conversation: header.conversation
        }

        Surface {
            id: controls

            anchors.right: parent.right
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            width: buttons.width
            height: buttons.height
            material: Surface.Glass

            Row {
                id: buttons

                RoundButton {
                    glass: false
                    visible: calls.vyn
                    enabled: !calls.restricted
                    text: qsTr("Call your Vyn")
                    icon.name: "phone"
                    onClicked: calls.start(false)
                }

                RoundButton {
                    glass: false
                    visible: calls.person
                    text: qsTr("Voice call")
                    icon.name: "phone"
                    onClicked: calls.start(false)
                }

                RoundButton {
                    glass: false
                    visible: calls.person
                    text: qsTr("Video call")
                    icon.name: "video"
                    onClicked: calls.start(true)
                }

                RoundButton {
                    glass: false
                    text: qsTr("Search in chat")
                    icon.name: "magnifyingglass"
                    onClicked: header.searchWanted()

                    Shortcut {
                        sequence: "Ctrl+F"
                        onActivated: header.searchWanted()
                    }
                }
            }
        }
    }

    Row {
        id: notice

        width: parent.width
        visible: header.model.failure !== ""

        FailureRow {
            width: parent.width - (latest.visible ? latest.width + 10 : 0)
            message: header.model.failure
            onRetried: header.model.retry()
        }

        LinkButton {
            id: latest

            anchors.verticalCenter: parent.verticalCenter
            visible: header.model.timeline.restoreFailed
            text: qsTr("Latest")
            onClicked: header.model.timeline.latest()
        }
    }

    SentInvitationsNotice {
        id: invited

        width: parent.width
        conversation: header.conversation
    }

    Item {
        id: offerPlace

        width: parent.width
        height: offer.shown ? offer.height + 12 : 0

        GroupOwnershipBanner {
            id: offer

            x: Theme.space16
            y: 4
            width: parent.width - 2 * x
            conversation: header.conversation
        }
    }
}
