import QtQuick
import Vyn

/// A round button with an icon. Its `text` is used as the tooltip and by screen readers.
Clickable {
    id: button

    property real size: 36
    /// If false, the background is only visible under the mouse, and while `isOpen` is set.
    property bool glass: true
    /// The menu or page that the button opens is open.
    property bool isOpen: false

    implicitWidth: size
    implicitHeight: size
    Tooltip.text: text
    icon.width: 18
    icon.color: Theme.ink
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1

    background: Loader {
        sourceComponent: button.glass ? glassPlate : plate

        Component {
            id: glassPlate

            Surface {
                material: Surface.Glass
            }
        }

        Component {
            id: plate

            Rectangle {
                radius: height / 2
                color: Theme.menuRowHover
                visible: (button.hovered || button.isOpen) && button.enabled
            }
        }
    }

    contentItem: Icon {
        name: button.icon.name
        size: button.icon.width
        color: button.icon.color
    }

    FocusRing {
        around: button.height / 2
        visible: button.visualFocus
    }
}
