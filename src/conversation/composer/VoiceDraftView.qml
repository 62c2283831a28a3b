import QtQuick
import Vyn

/// A recording before it is sent. It can be played, turned into text or deleted.
FocusScope {
    id: row

    required property ChatVoice voice
    required property DraftAttachments attachments
    /// The path of the recording.
    required property string file
    /// Files are being added, so the draft will soon contain more than the recording.
    readonly property bool importing: attachments.importing

    signal removed
    signal submitted

    implicitHeight: 30

    RoundButton {
        id: discard

        anchors.verticalCenter: parent.verticalCenter
        glass: false
        size: 30
        icon.name: "trash"
        icon.color: Theme.secondary
        text: qsTr("Discard recording")
        onClicked: row.removed()
    }

    VoicePlayer {
        anchors.left: discard.right
        anchors.leftMargin: Theme.space6
        anchors.right: text.left
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        file: row.file
    }

    Row {
        id: text

        anchors.right: send.left
        anchors.rightMargin: row.voice.recognises ? Theme.space6 : 0
        anchors.verticalCenter: parent.verticalCenter

        Spinner {
            anchors.verticalCenter: parent.verticalCenter
            visible: row.voice.converting
            Accessible.name: qsTr("Transcribing…")
        }

        RoundButton {
            glass: false
            size: 30
            visible: row.voice.recognises
            enabled: row.voice.converting || !row.importing
            icon.name: row.voice.converting ? "xmark.circle" : "text.bubble"
            icon.color: Theme.secondary
            text: row.voice.converting ? qsTr("Cancel") : qsTr("Convert to Text")
            onClicked: row.voice.converting ? row.voice.cancelConversion() : row.voice.convert()
        }
    }

    SendButton {
        id: send

        anchors.right: parent.right
        focus: true
        enabled: !row.importing && !row.voice.converting
        text: qsTr("Send voice message")
        onClicked: row.submitted()
    }
}
