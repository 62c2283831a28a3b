import QtQuick
import Vyn

/// A video of a message.
MessageVideo {
    required property MessageContent content

    room: content.room
    still: content.selectable
    onOpened: content.mediaWanted(media)
}
