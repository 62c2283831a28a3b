import QtQuick
import Vyn

/// A page or a file that an agent has built.
ArtifactCard {
    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    room: content.room
}
