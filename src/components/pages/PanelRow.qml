import QtQuick
import Vyn

/// A `ListRow` with the background of rows in panels.
ListRow {
    id: row

    implicitHeight: implicitContentHeight + 2 * padding
    padding: 9
    Accessible.name: text

    background: Rectangle {
        radius: Theme.chatRowRadius
        color: row.hovered ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 0
            around: parent.radius - 3
            visible: row.reached
        }
    }
}
