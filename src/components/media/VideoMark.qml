import QtQuick
import Vyn

/// Says of a picture that it is a video.
Rectangle {
    id: mark

    property real size: 32

    implicitWidth: size
    implicitHeight: size
    radius: size / 2
    color: Theme.mediaMark

    Icon {
        anchors.centerIn: parent
        // The middle of a triangle lies left of the middle of its box.
        anchors.horizontalCenterOffset: mark.size / 16
        name: "play.fill"
        size: Math.round(mark.size * 0.45)
        color: Theme.mediaInk
    }
}
