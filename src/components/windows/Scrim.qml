import QtQuick
import Vyn

/// Covers the window below a modal popup, and keeps the mouse from it.
Rectangle {
    color: "transparent"

    Behavior on opacity {
        NumberAnimation {
            duration: Theme.paneTime
            easing.type: Easing.InOutQuad
        }
    }

    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
    }
}
