import QtQuick
import Vyn

/// A video that is being sent, with its first picture.
Rectangle {
    id: video

    required property string name
    /// Its path on this computer.
    required property string file

    width: poster.visible ? poster.width : 264
    height: poster.visible ? poster.height : 148
    radius: Theme.cardRadius
    color: poster.visible ? "transparent" : Theme.videoFill
    Accessible.role: Accessible.Graphic
    Accessible.name: name

    Icon {
        anchors.centerIn: parent
        visible: !poster.visible
        size: 24
        name: "video"
        color: Theme.secondary
    }

    PendingPoster {
        id: start

        file: video.file
        radius: video.radius
    }

    ShownPicture {
        id: poster

        width: start.size.width
        height: start.size.height
        visible: width > 0
        picture: start.picture
    }
}
