import QtQuick
import Vyn

/// A video in the viewer or in its own window. It is downloaded if necessary, and then plays.
FocusScope {
    id: view

    required property Conversation conversation
    required property chatMediaItem media
    /// The video has its own window.
    property bool standalone: false
    property bool fullScreen: false
    readonly property bool showsControls: (content.item as VideoPlayer)?.showsControls ?? true
    readonly property bool failed: video.failed || ((content.item as VideoPlayer)?.player.failed ?? false)

    signal cancelled
    signal fullScreenToggled

    ViewedVideo {
        id: video

        conversation: view.conversation
        media: view.media
        onCancelled: view.cancelled()
    }

    Loader {
        id: content

        anchors.fill: parent
        focus: true
        visible: !view.failed
        sourceComponent: video.file !== "" ? player : null
    }

    Loader {
        anchors.centerIn: parent
        active: view.failed || video.file === ""
        sourceComponent: view.failed ? failure : coming
    }

    Component {
        id: player

        VideoPlayer {
            focus: true
            file: video.file
            offersFullScreen: view.standalone
            fullScreen: view.fullScreen
            onFullScreenToggled: view.fullScreenToggled()
        }
    }

    Component {
        id: coming

        Surface {
            width: transfer.width + 2 * Theme.space14
            height: 36
            material: Surface.Glass

            TransferControl {
                id: transfer

                anchors.centerIn: parent
                transfer: video.transfer
                label: qsTr("download")
            }
        }
    }

    Component {
        id: failure

        Surface {
            width: choices.width + 2 * Theme.space20
            height: choices.height + 2 * Theme.space20
            material: Surface.Glass
            radius: Theme.sheetRadius

            MessageAttachment {
                id: attachment

                conversation: view.conversation
                media: view.media
            }

            Column {
                id: choices

                anchors.centerIn: parent
                spacing: Theme.space12

                IconNote {
                    anchors.horizontalCenter: parent.horizontalCenter
                    iconName: "exclamationmark.triangle"
                    ink: Theme.ink
                    text: qsTr("Couldn’t play video")
                }

                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: Theme.space8

                    Button {
                        focus: true
                        text: qsTr("Try Again")
                        onClicked: video.retry()
                    }

                    Button {
                        enabled: attachment.transfer === null
                        text: qsTr("Save As…")
                        onClicked: attachment.save()
                    }
                }
            }
        }
    }
}
