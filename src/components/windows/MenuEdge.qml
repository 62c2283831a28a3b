import QtQuick
import Vyn

/// Stands over the first or last row in sight of a menu where more follow.
Rectangle {
    id: edge

    /// From a sign that points to the right.
    required property int turn

    z: 1
    width: parent.width
    color: Theme.popover

    Icon {
        anchors.centerIn: parent
        size: 12
        name: "chevron.right"
        rotation: edge.turn
        color: Theme.secondary
    }
}
