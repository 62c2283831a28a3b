import QtQuick
import Vyn

/// A single photo of a message.
MessagePhoto {
    required property MessageContent content

    room: content.room
    returned: attachment === content.returnedPhoto
    still: content.selectable
    onOpened: content.mediaWanted(media)
}
