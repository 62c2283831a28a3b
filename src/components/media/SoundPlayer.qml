import QtQuick
import Vyn

/// Plays an audio file as soon as it is shown, with a button, the position and the times.
Item {
    id: view

    /// The path of a local file.
    required property string file
    readonly property MediaPlayer player: media
    readonly property alias button: disc
    /// False if the window is closed. Its views still exist then.
    readonly property bool shown: Window.visibility !== Window.Hidden

    implicitWidth: 288
    implicitHeight: 74
    onShownChanged: {
        if (!shown)
            media.playing = false;
    }

    MediaPlayer {
        id: media

        playing: true
        file: view.file
    }

    PlayDisc {
        id: disc

        x: Theme.cardInset
        anchors.verticalCenter: parent.verticalCenter
        size: 34
        text: media.playing ? qsTr("Pause") : qsTr("Play")
        playing: media.playing
        onClicked: media.failed ? media.reload() : media.playing = !media.playing
    }

    PlayerSlider {
        id: position

        anchors.left: disc.right
        anchors.leftMargin: Theme.cardInset
        anchors.right: parent.right
        anchors.rightMargin: Theme.cardInset
        y: 20
        player: media
    }

    FixedWidthNumber {
        anchors.left: position.left
        anchors.top: position.bottom
        style: Label.Footnote
        color: Theme.secondary
        text: PlayingTime.text(media.position)
    }

    FixedWidthNumber {
        anchors.right: position.right
        anchors.top: position.bottom
        style: Label.Footnote
        color: Theme.secondary
        text: PlayingTime.text(media.duration)
    }
}
