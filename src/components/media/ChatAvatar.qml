import QtQuick
import Vyn

/// The round picture of somebody, or a disc with initials where there is none.
Item {
    id: avatar

    property string name
    /// The picture's address, as the service gives it.
    property string url
    property real size: 40

    implicitWidth: size
    implicitHeight: size

    InitialsAvatar {
        anchors.fill: parent
        // Not for the moment that it takes to read a picture.
        visible: !photo.loaded && !photo.near
        text: avatar.name
    }

    LoadedPicture {
        id: photo

        anchors.fill: parent
        source: avatar.url
        radius: height / 2
    }
}
