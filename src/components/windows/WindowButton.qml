import QtQuick
import Vyn

/// One of the small round buttons of a window's frame, with a sign of 5 by 5 in its disc. It can be hit a little
/// outside of the disc.
Clickable {
    id: button

    default property alias sign: disc.data

    padding: 3
    implicitWidth: 18
    implicitHeight: 18

    contentItem: Rectangle {
        radius: height / 2
        color: Theme.inkAt((Theme.dark ? 0.20 : 0.15) + (button.hovered ? 0.12 : 0))
        opacity: button.down ? Theme.roundPressedOpacity : 1

        Item {
            id: disc

            // The exact middle would be blurred where a pixel can't be halved.
            x: Screen.devicePixelRatio < 2 ? 3 : 3.5
            y: x
            width: 5
            height: 5
        }

        FocusRing {
            around: parent.radius
            visible: button.visualFocus
        }
    }
}
