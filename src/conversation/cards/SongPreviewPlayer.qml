import QtQuick
import Vyn

/// Plays the first half minute of a song.
Item {
    id: view

    required property string audio
    readonly property bool failed: part.failed || (place.item?.player.failed ?? false)

    implicitWidth: 288
    implicitHeight: 74

    SongClip {
        id: part

        audio: view.audio
    }

    Loader {
        id: place

        anchors.fill: parent
        active: part.file !== ""
        visible: !view.failed

        sourceComponent: SoundPlayer {
            id: sound

            readonly property bool over: player.position >= 30

            file: part.file
            onOverChanged: {
                if (over) {
                    player.playing = false;
                    player.seek(0);
                }
            }
        }
    }

    Spinner {
        anchors.centerIn: parent
        size: 20
        visible: !place.active && !view.failed
    }

    Label {
        anchors.centerIn: parent
        visible: view.failed
        color: Theme.secondary
        text: qsTr("Preview unavailable")
    }
}
