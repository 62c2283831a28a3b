import QtQuick
import Vyn

/// A single photo of a message.
MessagePhoto {
    required property MessageContent content

    conversation: content.conversation
    returned: attachment === content.returnedPhoto
    still: content.selectable
    onOpened: content.mediaWanted(media)
}
