import QtQuick
import QtQuick.Templates as T
import Vyn

/// One row of a `RowList`.
T.ItemDelegate {
    id: row

    /// The keyboard is at it.
    property bool reached: false

    width: ListView.view?.width ?? implicitWidth
    implicitHeight: implicitContentHeight + 2 * padding
    padding: 9
    hoverEnabled: true
    focusPolicy: Qt.NoFocus
    Accessible.role: Accessible.ListItem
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
