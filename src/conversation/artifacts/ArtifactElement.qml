import QtQuick
import Vyn

/// The card of an artifact inside a message.
ArtifactCard {
    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    conversation: content.conversation
}
