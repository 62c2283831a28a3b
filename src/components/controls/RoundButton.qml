import QtQuick
import Vyn

/// A disc of glass with an icon. Its `text` is its tooltip and what a screen reader says.
Clickable {
    id: button

    property real size: 36
    /// Without glass only the icon is seen until the pointer is over it.
    property bool glass: true
    /// What it opens is there.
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
