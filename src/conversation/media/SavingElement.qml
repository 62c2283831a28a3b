import QtQuick
import Vyn

/// Saves an attachment that has no other control for it.
SaveButton {
    id: saving

    required property MessageContent content
    required property var media

    attachment: MessageAttachment {
        room: saving.content.room
        media: saving.media
    }
}
