import QtQuick
import Vyn

/// A photo in a chat, at the size that it has before it is loaded.
Rectangle {
    id: photo

    required property size size
    required property string name
    /// Its address in the web.
    property string url
    /// The path of a photo that is still to be sent.
    property string file

    width: size.width
    height: size.height
    radius: Theme.cardRadius
    color: picture.loaded ? "transparent" : Theme.quaternary
    Accessible.role: Accessible.Graphic
    Accessible.name: name

    LoadedPicture {
        id: picture

        anchors.fill: parent
        radius: photo.radius
        source: photo.url
        file: photo.file
        moves: !Theme.reducedMotion
    }

    Loader {
        anchors.centerIn: parent
        active: !picture.loaded
        sourceComponent: picture.failed ? missing : coming

        Component {
            id: coming

            Spinner {}
        }

        Component {
            id: missing

            IconNote {
                width: Math.min(implicitWidth, photo.width - Theme.space16)
                style: Label.Callout
                iconName: "photo"
                text: qsTr("Image unavailable")
            }
        }
    }
}
