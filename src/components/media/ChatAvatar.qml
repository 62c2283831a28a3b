import QtQuick
import Vyn

/// The round picture of a person or chat, or a disc with initials if there is none.
Item {
    id: avatar

    property string name
    /// The address of the picture, as sent by the service.
    property string url
    property real size: 40

    implicitWidth: size
    implicitHeight: size

    InitialsAvatar {
        anchors.fill: parent
        // Don't show the initials for the moment that it takes to read the picture from the disk.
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
