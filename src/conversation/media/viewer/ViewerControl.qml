import QtQuick
import Vyn

/// One icon among the viewer's controls. Its `text` is its tooltip and what a screen reader says.
Clickable {
    id: control

    /// In full screen all is larger, and lies over the picture.
    property bool large: false
    readonly property color ink: large ? Theme.mediaInk : Theme.ink

    implicitWidth: large ? 42 : 26
    implicitHeight: large ? 40 : 24
    icon.width: large ? 21 : 17
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1
    Tooltip.text: text

    contentItem: Icon {
        name: control.icon.name
        size: control.icon.width
        color: control.ink
    }

    FocusRing {
        around: Theme.menuRowRadius
        border.color: control.large ? Theme.mediaInk : Theme.accent
        visible: control.visualFocus
    }
}
