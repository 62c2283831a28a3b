import QtQuick
import Vyn

/// A photo in a chat. It has its final size before it is loaded. A click opens it.
Clickable {
    id: photo

    required property Conversation conversation
    required property size size
    required property string name
    property chatMediaItem media
    /// The path of a photo that hasn't been sent yet.
    property string file
    /// The index among the message's attachments.
    required property int attachment
    /// The media viewer was showing this photo when it closed. Set for a moment.
    property bool returned: false
    /// The list isn't being scrolled.
    property bool still: true

    signal opened

    function reveal() {
        let list = parent;
        while (list && !(list as MessageList))
            list = list.parent;
        list?.reveal(photo);
    }

    width: size.width
    height: size.height
    enabled: !media.missing
    opacity: 1
    text: qsTr("Open image")
    Accessible.description: name
    onClicked: opened()

    background: Rectangle {
        radius: Theme.cardRadius
        color: image.loaded ? "transparent" : Theme.photoRoom
    }

    contentItem: MediaPicture {
        id: image

        radius: Theme.cardRadius
        hasBackground: true
        conversation: photo.conversation
        media: photo.media
        file: photo.file
        moves: !Theme.reducedMotion
    }

    Loader {
        anchors.centerIn: parent
        active: !image.loaded
        sourceComponent: image.failed ? missing : coming

        Component {
            id: coming

            DelayedSpinner {}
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

    MediaExtras {
        anchors.fill: parent
        conversation: photo.conversation
        media: photo.media
        still: photo.still
        hovered: photo.hovered
        downloading: image.downloading
    }

    // Wait until the list has scrolled to the message.
    Loader {
        active: photo.returned

        sourceComponent: Item {
            Timer {
                running: true
                interval: 50
                onTriggered: photo.reveal()
            }
        }
    }

    Rectangle {
        anchors.fill: parent
        anchors.margins: -2
        radius: Theme.cardRadius + 2
        color: "transparent"
        border.width: 2
        border.color: Theme.accent
        opacity: photo.returned || photo.visualFocus ? 1 : 0
        visible: opacity > 0

        Behavior on opacity {
            NumberAnimation {
                duration: Theme.pageTime
                easing.type: Easing.OutQuad
            }
        }
    }
}
