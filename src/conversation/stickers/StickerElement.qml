import QtQuick
import Vyn

/// A sticker as a message.
StickerMessage {
    required property MessageContent content

    conversation: content.conversation
}
