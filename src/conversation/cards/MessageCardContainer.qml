import QtQuick
import Vyn

/// What all cards in messages are drawn on.
Rectangle {
    id: container

    property bool showsBorder: true

    radius: Theme.fileCardRadius
    color: Theme.card

    Rectangle {
        anchors.fill: parent
        // Over pictures, too.
        z: 1
        visible: container.showsBorder
        radius: Theme.fileCardRadius
        color: "transparent"
        border.width: 1
        border.color: Theme.separator
    }
}
