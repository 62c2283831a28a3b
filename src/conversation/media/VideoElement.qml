import QtQuick
import Vyn

/// A video of a message.
MessageVideo {
    required property MessageContent content

    conversation: content.conversation
    still: content.selectable
    onOpened: content.mediaWanted(media)
}
