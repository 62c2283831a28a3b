import QtQuick
import Vyn

/// The background and the border of all cards in messages.
Rectangle {
    id: container

    property bool showsBorder: true

    radius: Theme.fileCardRadius
    color: Theme.card

    Rectangle {
        anchors.fill: parent
        // Also draw the border over pictures.
        z: 1
        visible: container.showsBorder
        radius: Theme.fileCardRadius
        color: "transparent"
        border.width: 1
        border.color: Theme.separator
    }
}
