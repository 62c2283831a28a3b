import QtQuick
import Vyn

/// A video on its way.
Rectangle {
    required property string name

    width: 264
    height: 148
    radius: Theme.cardRadius
    color: Theme.videoFill
    Accessible.role: Accessible.Graphic
    Accessible.name: name

    Icon {
        anchors.centerIn: parent
        size: 24
        name: "video"
        color: Theme.secondary
    }
}
