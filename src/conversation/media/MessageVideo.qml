import QtQuick
import Vyn

/// A video in a chat, with its first frame and its duration. A click opens it.
Clickable {
    id: video

    required property Conversation conversation
    required property chatMediaItem media
    required property size size
    required property string name
    required property string duration
    /// The index among the message's attachments.
    required property int attachment
    /// The list isn't being scrolled.
    property bool still: true

    signal opened

    width: size.width
    height: size.height
    opacity: down ? Theme.pressedOpacity : 1
    text: qsTr("Play video in new window")
    Accessible.description: duration === "" ? name : name + ", " + duration
    Tooltip.text: qsTr("Open %1 in a new window").arg(name)
    onClicked: opened()

    background: Rectangle {
        radius: Theme.fileCardRadius
        color: poster.loaded ? "transparent" : Theme.mediaBackground
    }

    contentItem: MediaPicture {
        id: poster

        radius: Theme.fileCardRadius
        conversation: video.conversation
        media: video.media
    }

    VideoMark {
        anchors.centerIn: parent
        size: 44
    }

    Rectangle {
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.margins: Theme.space8
        width: length.width + 14
        height: 20
        radius: height / 2
        visible: video.duration !== ""
        color: Theme.mediaPlate

        FixedWidthNumber {
            id: length

            anchors.centerIn: parent
            style: Label.Caption
            color: Theme.mediaInk
            text: video.duration
        }
    }

    MediaExtras {
        anchors.fill: parent
        conversation: video.conversation
        media: video.media
        still: video.still
        hovered: video.hovered
        downloading: poster.downloading
    }

    FocusRing {
        around: Theme.fileCardRadius
        visible: video.visualFocus
    }
}
