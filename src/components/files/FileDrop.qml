import QtQuick
import Vyn

/// Takes files that are dropped on its parent, with an edge that shows it.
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
