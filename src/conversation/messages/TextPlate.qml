import QtQuick
import Vyn

/// Keeps what stands beside the bubbles legible on a photo. It lies behind its parent, also behind its background.
Rectangle {
    required property ChatTheme theme
    /// For words in a colour, which are less clear than ink.
    property bool solid: false

    anchors.fill: parent
    z: -2
    visible: theme.overPhoto
    radius: Theme.codeRadius
    color: solid ? Theme.content : Theme.wallpaperPlate
}
