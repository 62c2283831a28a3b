import QtQuick
import Vyn

/// The arrow that points from a popover to the control that has opened it.
Item {
    id: arrow

    /// The centre of the arrow's base, on the edge of the popover.
    required property point foot
    /// The rotation in degrees. At 0, the arrow points up.
    required property int turn

    // Cover the border of the popover.
    x: foot.x - 10
    y: foot.y - 9
    width: 20
    height: 10
    clip: true
    transform: Rotation {
        origin.x: 10
        origin.y: 9
        angle: arrow.turn
    }

    // The arrow is the upper half of a square that is rotated by 45°.
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 3
        width: 14
        height: 14
        rotation: 45
        antialiasing: true
        color: Theme.popover
        border.width: 1
        border.color: Theme.popoverEdge
    }
}
