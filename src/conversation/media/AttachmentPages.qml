import QtQuick
import Vyn

/// What the attachments of a chat's messages lead to: a look at them, and what is said when they can't be had.
Item {
    id: pages

    required property Conversation room

    /// Shows a photo or video, a `ChatMediaItem`, in full.
    function open(media: var, picture: Item) {
        attachment.media = media;
        attachment.preview();
    }

    MessageAttachment {
        id: attachment

        room: pages.room
    }

    Loader {
        active: (attachment.actions?.failure ?? "") !== ""

        sourceComponent: Confirmation {
            title: attachment.actions.failedAction
            text: attachment.actions.failure
            action: qsTr("Try Again")
            Component.onCompleted: open()
            onAccepted: attachment.actions.retry()
            onRejected: attachment.actions.dismiss()
        }
    }
}
