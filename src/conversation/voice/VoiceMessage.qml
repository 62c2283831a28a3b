import QtQuick
import Vyn

/// A voice message in a chat.
Rectangle {
    id: message

    required property Conversation conversation
    required property chatMediaItem media
    required property string name
    /// The index among the message's attachments.
    required property int attachment
    required property int widest
    property alias nearView: player.nearView

    width: Math.min(260, widest)
    height: 46
    radius: Theme.fileCardRadius
    color: Theme.card
    border.width: 1
    border.color: Theme.separator
    Accessible.role: Accessible.Grouping
    Accessible.name: name

    VoiceMessageModel {
        id: model

        conversation: message.conversation
        media: message.media
        seen: message.visible
    }

    MessageAttachment {
        id: saved

        conversation: message.conversation
        media: message.media
    }

    DraggableFile {
        file: saved.file
    }

    VoicePlayer {
        id: player

        anchors.left: parent.left
        anchors.leftMargin: Theme.space10
        anchors.right: actions.left
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        file: model.file
        missing: model.missing
        expected: model.length
        onRetried: model.retry()
    }

    Row {
        id: actions

        anchors.right: parent.right
        anchors.rightMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter

        RoundButton {
            id: transcribe

            size: 28
            glass: false
            visible: model.transcribes()
            icon.name: "text.bubble"
            icon.width: 17
            icon.color: Theme.secondary
            isOpen: model.transcript !== null
            text: qsTr("Transcribe")
            onClicked: model.openTranscript()
        }

        SaveButton {
            attachment: saved
        }
    }

    Loader {
        anchors.fill: parent
        active: saved.transfer !== null

        sourceComponent: Item {
            TransferCapsule {
                transfer: saved.transfer
            }
        }
    }

    Loader {
        active: model.transcript !== null

        sourceComponent: VoiceTranscriptPopover {
            transcript: model.transcript
            Component.onCompleted: openAt(transcribe)
            onClosed: model.closeTranscript()
        }
    }
}
