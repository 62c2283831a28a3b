import QtQuick
import QtQuick.Layouts
import Vyn

/// Shown instead of the composer while the user is speaking.
FocusScope {
    id: view

    required property VoiceRecorder recorder
    readonly property bool recording: recorder.state === VoiceRecorder.Recording
    readonly property bool failed: recorder.state === VoiceRecorder.Failed

    implicitHeight: 42
    // Return and Space then end the recording.
    onRecordingChanged: {
        if (recording)
            stop.forceActiveFocus(Qt.OtherFocusReason);
    }
    // Only set `focus`, because the person may be typing elsewhere by now.
    onFailedChanged: {
        if (failed)
            (again.visible ? again : discard).focus = true;
    }

    Announcement {
        text: view.failed ? view.recorder.error : ""
    }

    EscapeShortcut {
        button: discard
    }

    Surface {
        anchors.fill: parent
        material: Surface.Glass
    }

    RowLayout {
        anchors.fill: parent
        anchors.leftMargin: Theme.space14
        anchors.rightMargin: view.recording ? Theme.space8 : Theme.space14
        spacing: Theme.space10

        Clickable {
            id: discard

            implicitWidth: 18
            implicitHeight: 28
            text: qsTr("Discard recording")
            Tooltip.text: text
            opacity: down ? Theme.roundPressedOpacity : 1
            onClicked: view.recorder.discard()

            contentItem: Icon {
                size: 18
                name: "trash"
                color: Theme.secondary
            }

            FocusRing {
                around: 6
                visible: discard.visualFocus
            }
        }

        Spinner {
            visible: view.recorder.state === VoiceRecorder.Starting || view.recorder.state === VoiceRecorder.Transcribing
        }

        Label {
            Layout.fillWidth: true
            visible: !view.recording
            style: Label.Callout
            elide: Text.ElideRight
            text: {
                switch (view.recorder.state) {
                case VoiceRecorder.Failed:
                    return view.recorder.error;
                case VoiceRecorder.Transcribing:
                    return qsTr("Transcribing…");
                default:
                    return qsTr("Starting microphone…");
                }
            }
        }

        LinkButton {
            id: again

            visible: view.recorder.canRetry
            text: qsTr("Retry")
            onClicked: view.recorder.retry()
        }

        Rectangle {
            visible: view.recording
            implicitWidth: 8
            implicitHeight: 8
            radius: 4
            color: Theme.red
        }

        FixedWidthNumber {
            visible: view.recording
            text: PlayingTime.text(view.recorder.seconds)
        }

        Waveform {
            Layout.fillWidth: true
            visible: view.recording
            levels: view.recorder.levels
            progress: 1
        }

        Clickable {
            id: stop

            visible: view.recording
            implicitWidth: 28
            implicitHeight: 28
            opacity: down ? Theme.roundPressedOpacity : 1
            text: qsTr("Stop recording")
            Tooltip.text: view.recorder.purpose === VoiceRecorder.Message ? qsTr("Stop and preview") : qsTr("Stop and transcribe")
            onClicked: view.recorder.stop()

            background: Rectangle {
                radius: height / 2
                color: Theme.redFill
            }

            contentItem: Icon {
                size: 16
                name: "stop.fill"
                color: Theme.accentText
            }

            FocusRing {
                around: stop.height / 2
                visible: stop.visualFocus
            }
        }
    }
}
