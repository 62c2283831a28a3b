import QtQuick
import Vyn

/// Saves an attachment whose view has no button for that.
SaveButton {
    id: saving

    required property MessageContent content
    required property chatMediaItem media

    attachment: MessageAttachment {
        conversation: saving.content.conversation
        media: saving.media
    }
}
