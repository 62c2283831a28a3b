import QtQuick
import Vyn

/// What all cards in messages are drawn on.
Item {
    id: container

    property bool showsBorder: true
    default property alias parts: inside.data

    Rectangle {
        anchors.fill: parent
        radius: Theme.fileCardRadius
        color: Theme.card
    }

    Item {
        id: inside

        anchors.fill: parent
    }

    // Over pictures, too.
    Rectangle {
        anchors.fill: parent
        visible: container.showsBorder
        radius: Theme.fileCardRadius
        color: "transparent"
        border.width: 1
        border.color: Theme.separator
    }
}
