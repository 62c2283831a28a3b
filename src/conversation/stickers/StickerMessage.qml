import QtQuick
import Vyn

/// A sticker in a chat.
Item {
    id: sticker

    required property Conversation conversation
    required property chatMediaItem media
    required property size size
    required property string name
    property int attachment

    width: size.width
    height: size.height
    Accessible.role: Accessible.Graphic
    Accessible.name: name

    MediaPicture {
        id: picture

        anchors.fill: parent
        conversation: sticker.conversation
        media: sticker.media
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

            LinkButton {
                text: qsTr("Retry")
                onClicked: picture.retry()
            }
        }
    }
}
