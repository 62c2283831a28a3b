import QtQuick
import QtQuick.Layouts
import Vyn

/// Plays a recording. The height is the same while the recording is being loaded, and if it can't be played.
Item {
    id: row

    /// The path of the recording. Empty while it is being downloaded, and while the row is out of sight.
    property alias file: player.file
    /// The file couldn't be downloaded.
    property bool missing: false
    /// The expected length, shown until the real one is known.
    property string expected
    /// False if the row is out of sight, and only kept because it has the focus.
    property bool nearView: true
    /// Playback has to stop when the window is closed, because it keeps its content.
    readonly property bool mayPlay: nearView && Window.visibility !== Window.Hidden

    /// Emitted to download a missing file again.
    signal retried()

    implicitWidth: 200
    implicitHeight: 26
    onMayPlayChanged: mayPlay || player.stop()

    VoicePlayerModel {
        id: player
    }

    Loader {
        anchors.fill: parent
        sourceComponent: row.missing || player.failed ? failed : player.ready ? ready : loading
    }

    Component {
        id: ready

        AudioSegmentView {
            levels: player.levels
            duration: player.duration
            elapsed: player.elapsed
            playing: player.playing
            onToggled: player.toggle()
            onSeekRequested: seconds => player.seek(seconds)
        }
    }

    Component {
        id: loading

        RowLayout {
            spacing: Theme.space8

            Spinner {
                Layout.preferredWidth: 24
                size: 18
            }

            Label {
                Layout.fillWidth: true
                style: Label.Callout
                color: Theme.secondary
                text: row.expected || qsTr("Loading audio…")
            }
        }
    }

    Component {
        id: failed

        Item {
            Clickable {
                id: retry

                implicitWidth: contentItem.implicitWidth
                height: parent.height
                opacity: down ? Theme.pressedOpacity : 1
                text: qsTr("Retry audio")
                onClicked: {
                    player.reload();
                    row.retried();
                }

                contentItem: RowLayout {
                    spacing: Theme.space8

                    Icon {
                        Layout.preferredWidth: 24
                        size: 18
                        name: "arrow.clockwise"
                    }

                    Label {
                        style: Label.Callout
                        text: retry.text
                    }
                }

                FocusRing {
                    around: 6
                    visible: retry.visualFocus
                }
            }
        }
    }
}
