import QtQuick
import Vyn

/// A sound file of a message.
AudioFile {
    required property MessageContent content

    room: content.room
    widest: content.widest
    nearView: content.nearView
}
