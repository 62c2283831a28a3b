import QtQuick
import Vyn

/// Accepts files that are dropped on its parent, and shows that with a border.
FileDropArea {
    id: area

    Rectangle {
        anchors.fill: parent
        anchors.margins: 5
        visible: area.targeted && area.enabled
        radius: 14
        color: "transparent"
        border.color: Theme.accent
        border.width: 3
    }
}
