import QtQuick
import Vyn

/// A file of a message.
FileCard {
    required property MessageContent content

    room: content.room
    width: Math.min(300, content.widest)
}
