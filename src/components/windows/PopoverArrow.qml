import QtQuick
import Vyn

/// Points from the plate of a popover to the control that has opened it.
Item {
    id: arrow

    /// The middle of its foot, on the edge of the plate.
    required property point foot
    /// From one that points up.
    required property int turn

    // It lies over the edge.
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

    // The upper half of a square that stands on its corner.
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
