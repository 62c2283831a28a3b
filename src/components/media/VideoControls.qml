import QtQuick
import QtQuick.Layouts
import Vyn

/// The controls over a video: play, position, volume and, if it is offered, full screen.
Rectangle {
    id: controls

    required property MediaPlayer player
    property bool offersFullScreen: false
    property bool fullScreen: false
    /// The mouse is over the controls or drags a slider, or a control has the focus.
    readonly property bool used: pointer.hovered || position.pressed || volume.pressed || keys.activeFocus

    signal fullScreenToggled()

    component Press: Clickable {
        id: press

        implicitWidth: 28
        implicitHeight: 28
        opacity: !enabled ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1
        Tooltip.text: text

        contentItem: Icon {
            name: press.icon.name
            size: 17
            color: Theme.mediaInk
        }

        FocusRing {
            around: 8
            border.color: Theme.mediaInk
            visible: press.visualFocus
        }
    }

    implicitWidth: 440
    implicitHeight: 44
    radius: height / 2
    color: Theme.mediaGlass
    border.width: 1
    border.color: Theme.mediaGlassEdge

    HoverHandler {
        id: pointer
    }

    // Prevents clicks between the buttons from reaching the video.
    MouseArea {
        anchors.fill: parent
    }

    FocusScope {
        id: keys

        anchors.fill: parent

        RowLayout {
            anchors.fill: parent
            anchors.leftMargin: Theme.space8
            anchors.rightMargin: Theme.space8
            spacing: Theme.space8

            Press {
                text: controls.player.playing ? qsTr("Pause") : qsTr("Play")
                icon.name: controls.player.playing ? "pause.fill" : "play.fill"
                enabled: controls.player.ready
                onClicked: controls.player.playing = !controls.player.playing
            }

            FixedWidthNumber {
                style: Label.Footnote
                color: Theme.mediaInk
                text: PlayingTime.text(controls.player.position)
            }

            PlayerSlider {
                id: position

                Layout.fillWidth: true
                player: controls.player
                track: Theme.mediaTrack
                played: Theme.knob
                ring: Theme.mediaInk
                knob: 12
            }

            FixedWidthNumber {
                style: Label.Footnote
                color: Theme.mediaInk
                text: PlayingTime.text(controls.player.duration)
            }

            Item {
                id: sound

                readonly property bool open: soundPointer.hovered || volume.pressed || volume.activeFocus || speaker.activeFocus

                implicitWidth: speaker.width + volume.width
                implicitHeight: speaker.height

                HoverHandler {
                    id: soundPointer
                }

                Press {
                    id: speaker

                    text: controls.player.muted ? qsTr("Unmute") : qsTr("Mute")
                    icon.name: controls.player.muted || controls.player.volume === 0 ? "speaker.slash" : "speaker.wave.2"
                    onClicked: controls.player.muted = !controls.player.muted
                }

                MediaSlider {
                    id: volume

                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    // The slider can get the focus while it has no width, and opens then.
                    width: sound.open ? 66 : 0
                    text: qsTr("Volume")
                    track: Theme.mediaTrack
                    played: Theme.knob
                    ring: Theme.mediaInk
                    knob: 12
                    opacity: sound.open ? 1 : 0
                    value: controls.player.muted ? 0 : controls.player.volume
                    onMoved: {
                        controls.player.volume = value;
                        controls.player.muted = false;
                    }
                }
            }

            Press {
                visible: controls.offersFullScreen
                text: controls.fullScreen ? qsTr("Exit Full Screen") : qsTr("Enter Full Screen")
                icon.name: controls.fullScreen ? "arrow.down.right.and.arrow.up.left" : "arrow.up.left.and.arrow.down.right"
                onClicked: controls.fullScreenToggled()
            }
        }
    }
}
