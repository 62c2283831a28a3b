import QtQuick
import Vyn

/// A small disc that marks a state by its colour. Rounded rectangles of an odd size are no discs without a graphics
/// card.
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
