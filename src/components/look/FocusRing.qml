import QtQuick
import Vyn

/// The ring around the control that has the keyboard focus, a little larger than its parent.
Rectangle {
    property real around: 0

    anchors.fill: parent
    anchors.margins: -3
    radius: around + 3
    color: "transparent"
    border.width: 2
    border.color: Theme.accent
}
