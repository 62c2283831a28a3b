import QtQuick
import Vyn

/// A message that has not arrived yet.
Item {
    id: bubble

    required property TranscriptRow row

    implicitHeight: plate.y + plate.height + (model.error ? error.implicitHeight + Theme.space4 : 0)
    Accessible.role: Accessible.ListItem
    Accessible.name: model.text
    Accessible.description: model.error

    OutgoingBubbleModel {
        id: model

        row: bubble.row
    }

    Rectangle {
        id: plate

        x: bubble.width - width
        y: Theme.space12
        width: Math.ceil(text.contentWidth) + 26
        height: text.implicitHeight + 20
        radius: Theme.bubbleRadius
        color: Theme.bubbleBlue
        opacity: Theme.pressedOpacity

        Label {
            id: text

            x: 13
            y: 10
            width: Math.min(560, bubble.width * 0.64)
            wrapMode: Text.Wrap
            color: Theme.bubbleBlueText
            text: model.text
            Accessible.ignored: true
        }
    }

    Label {
        id: error

        anchors.right: parent.right
        y: plate.y + plate.height + Theme.space4
        style: Label.Caption
        color: Theme.red
        visible: text !== ""
        text: model.error
        Accessible.ignored: true
    }
}
