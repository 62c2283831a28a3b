import QtQuick
import Vyn

/// Marks a picture as a video.
Rectangle {
    id: mark

    property real size: 32

    implicitWidth: size
    implicitHeight: size
    radius: size / 2
    color: Theme.mediaMark

    Icon {
        anchors.centerIn: parent
        // The triangle's centre is to the left of the icon's centre.
        anchors.horizontalCenterOffset: mark.size / 16
        name: "play.fill"
        size: Math.round(mark.size * 0.45)
        color: Theme.mediaInk
    }
}
