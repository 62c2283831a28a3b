import QtQuick
import Vyn

/// Shows that an agent hasn't received a message, with a button to send it to the agent again.
Item {
    id: bar

    required property Conversation conversation

    signal dismissed

    implicitHeight: Math.max(texts.height, 30)
    visible: model.status !== ""

    VynReplyRetryBarModel {
        id: model

        conversation: bar.conversation
    }

    Column {
        id: texts

        x: Theme.space8
        width: controls.x - x - Theme.space8
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space2

        OutcomeText {
            width: parent.width
            style: Label.Callout
            text: model.status
        }

        Label {
            width: parent.width
            style: Label.Caption
            color: Theme.secondary
            elide: Text.ElideRight
            maximumLineCount: 1
            text: model.preview
        }
    }

    Row {
        id: controls

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space8

        Spinner {
            anchors.verticalCenter: parent.verticalCenter
            visible: model.working
        }

        LinkButton {
            anchors.verticalCenter: parent.verticalCenter
            visible: model.available && !model.working
            enabled: model.canRetry
            text: qsTr("Retry")
            onClicked: model.retry()
        }

        RoundButton {
            glass: false
            size: 30
            icon.width: 14
            icon.name: "xmark"
            icon.color: Theme.secondary
            text: qsTr("Dismiss")
            actsOn: model.item
            onClicked: {
                model.dismiss();
                bar.dismissed();
            }
        }
    }
}
