import QtQuick
import Vyn

/// A voice message.
VoiceMessage {
    required property MessageContent content

    room: content.room
    widest: content.widest
    nearView: content.nearView
}
