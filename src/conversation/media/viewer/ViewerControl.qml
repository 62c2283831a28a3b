import QtQuick
import Vyn

/// A button of the viewer with an icon. Its `text` is the tooltip, and the name for screen readers.
Clickable {
    id: control

    /// For the controls in full screen, which are larger and cover the picture.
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
