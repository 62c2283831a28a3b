import QtQuick
import Vyn

/// A message in the transcript.
Item {
    id: bubble

    required property TranscriptRow row
    readonly property bool showsAuthor: !row.outgoing && !row.grouped
    readonly property real space: row.showsTime || row.startsUnread ? 0 : row.grouped ? Theme.space4 : Theme.space12

    implicitHeight: plate.y + plate.height
    Accessible.role: Accessible.ListItem
    Accessible.name: model.author + ", " + model.text

    MessageBubbleModel {
        id: model

        row: bubble.row
    }

    Rectangle {
        anchors.fill: parent
        radius: Theme.codeRadius
        visible: bubble.row.highlighted || bubble.row.selected
        color: Qt.rgba(Theme.accent.r, Theme.accent.g, Theme.accent.b, 0.12)
    }

    Label {
        id: author

        y: bubble.space
        style: Label.Caption
        font.weight: Font.DemiBold
        color: Theme.secondary
        visible: bubble.showsAuthor
        text: model.author
        Accessible.ignored: true
    }

    Rectangle {
        id: plate

        x: bubble.row.outgoing ? bubble.width - width : 0
        y: bubble.space + (bubble.showsAuthor ? author.implicitHeight + Theme.space6 : 0)
        width: Math.ceil(text.contentWidth) + 26
        height: text.implicitHeight + 20
        radius: Theme.bubbleRadius
        color: bubble.row.outgoing ? Theme.bubbleBlue : Theme.bubbleReceived

        Label {
            id: text

            x: 13
            y: 10
            width: Math.min(560, bubble.width * 0.64)
            wrapMode: Text.Wrap
            color: bubble.row.outgoing ? Theme.bubbleBlueText : Theme.ink
            text: model.text
            Accessible.ignored: true
        }
    }
}
