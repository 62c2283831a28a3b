import QtQuick
import Vyn

/// The round picture of somebody, or a disc with initials where there is none.
Item {
    property string name
    /// The picture's address, as the service gives it.
    property alias url: photo.source
    property real size: 40

    implicitWidth: size
    implicitHeight: size

    InitialsAvatar {
        anchors.fill: parent
        visible: !photo.loaded
        text: parent.name
    }

    LoadedPicture {
        id: photo

        anchors.fill: parent
        radius: height / 2
    }
}
