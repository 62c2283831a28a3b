import QtQuick
import Vyn

/// Keeps text outside of bubbles readable if the chat has a photo as its background. The plate is behind its
/// parent and the parent's background.
Rectangle {
    required property ChatTheme theme
    /// For coloured text, which has less contrast.
    property bool solid: false

    anchors.fill: parent
    z: -2
    visible: theme.overPhoto
    radius: Theme.codeRadius
    color: solid ? Theme.content : Theme.wallpaperPlate
}
