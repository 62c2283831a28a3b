import QtQuick
import Vyn

/// Describes a message that can't be shown here.
ChatCaption {
    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    theme: content.theme
    style: Label.Body
    wrapMode: Text.Wrap
}
