import QtQuick
import Vyn

/// A line about a message, with an icon.
IconNote {
    id: element

    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    ink: content.theme.secondary

    TextBackground {
        anchors.margins: -element.content.theme.plateTop
        theme: element.content.theme
    }
}
