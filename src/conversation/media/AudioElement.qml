import QtQuick
import Vyn

/// A sound file of a message.
AudioFile {
    required property MessageContent content

    conversation: content.conversation
    widest: content.widest
    nearView: content.nearView
}
