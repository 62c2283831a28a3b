import QtQuick
import Vyn

/// A file of a message.
FileCard {
    required property MessageContent content

    conversation: content.conversation
    width: Math.min(300, content.widest)
}
