import QtQuick
import Vyn

/// Keeps what stands beside the bubbles legible on a photo. It lies behind its parent, also behind its background.
Rectangle {
    required property ChatTheme theme

    anchors.fill: parent
    z: -2
    visible: theme.overPhoto
    radius: Theme.codeRadius
    color: Theme.wallpaperPlate
}
