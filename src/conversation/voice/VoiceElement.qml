import QtQuick
import Vyn

/// A voice message.
VoiceMessage {
    required property MessageContent content

    conversation: content.conversation
    widest: content.widest
    nearView: content.nearView
}
