import QtQuick
import Vyn

/// What lies between the window and something that has to be dealt with first. The mouse reaches nothing below.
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
