import QtQuick
import Vyn

/// A small disc that shows a state by its colour. It is an icon, because a small `Rectangle` isn't round
/// without a graphics card if its size is odd.
Item {
    id: dot

    property color color: Theme.accentFill

    implicitWidth: 8
    implicitHeight: 8

    IconPicture {
        anchors.fill: parent
        name: "disc"
        size: dot.width
        color: dot.color
    }
}
