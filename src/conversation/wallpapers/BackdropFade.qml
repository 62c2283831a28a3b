import QtQuick
import Vyn

/// Fades the messages into the wallpaper at both ends of their list. Has to cover the list.
Item {
    id: fade

    required property ChatBackdrop backdrop
    required property real above
    required property real below

    ChatScrollFade {
        id: plain

        anchors.fill: parent
        visible: !fade.backdrop.hasPhoto
        above: fade.above
        below: fade.below
        surface: fade.backdrop.upper
        lowerSurface: fade.backdrop.lower
    }

    Loader {
        anchors.fill: parent
        active: fade.backdrop.hasPhoto

        sourceComponent: WallpaperFade {
            picture: fade.backdrop.picture
            veil: Theme.wallpaperVeil
            above: fade.above
            below: fade.below
            softness: plain.softness
        }
    }
}
