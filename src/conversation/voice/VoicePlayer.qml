import QtQuick
import QtQuick.Layouts
import Vyn

/// Plays a recording in its row. It has the same height while it loads and when it can't be played.
Item {
    id: row

    /// The path of the recording; empty while it is fetched and while the row is out of sight.
    property alias file: player.file
    /// It could not be fetched.
    property bool missing: false
    /// How long it should be, until that is known.
    property string expected
    /// False when it is visible only for the sake of the keyboard.
    property bool inSight: true
    /// A closed window keeps its content.
    readonly property bool heard: inSight && Window.visibility !== Window.Hidden

    /// The file is to be fetched anew when it is missing.
    signal retried()

    implicitWidth: 200
    implicitHeight: 26
    onHeardChanged: heard || player.stop()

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
            onSought: seconds => player.seek(seconds)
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
