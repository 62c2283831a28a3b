import QtQuick
import Vyn

/// A small round button of a window's frame, with a sign of 5 by 5 pixels in its disc. It can also be clicked
/// a little outside of the disc.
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

            // In the exact centre, the sign would be blurred on screens with a scale below 200 %.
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
