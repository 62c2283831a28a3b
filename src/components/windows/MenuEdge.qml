import QtQuick
import Vyn

/// Covers the first or last visible row of a menu if there are more rows beyond it.
Rectangle {
    id: edge

    /// The rotation of the arrow in degrees. At 0, it points to the right.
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
