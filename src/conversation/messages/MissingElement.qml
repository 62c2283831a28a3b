import QtQuick
import Vyn

/// Says what a message is that can't be shown here.
PlateLabel {
    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    theme: content.theme
    style: Label.Body
    wrapMode: Text.Wrap
}
