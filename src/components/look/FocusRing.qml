import QtQuick
import Vyn

/// The ring around the control that the keyboard has reached. It fills its parent, a little outside of it.
Rectangle {
    property real around: 0

    anchors.fill: parent
    anchors.margins: -3
    radius: around + 3
    color: "transparent"
    border.width: 2
    border.color: Theme.accent
}
