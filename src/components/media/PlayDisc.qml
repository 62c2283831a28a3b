import QtQuick
import Vyn

/// The round button that plays and pauses sound.
Clickable {
    id: button

    property real size: 24
    property bool playing: false

    implicitWidth: size
    implicitHeight: size
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1
    Tooltip.text: text

    contentItem: Icon {
        name: button.playing ? "pause.circle.fill" : "play.circle.fill"
        size: button.size * 1.2
        color: Theme.accent
    }

    FocusRing {
        around: button.size / 2
        visible: button.visualFocus
    }
}
