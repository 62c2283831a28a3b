import QtQuick
import Vyn

/// A message in the transcript: who says it, what, and what became of it.
Item {
    id: bubble

    required property TranscriptRow row
    required property Conversation room
    required property ChatTheme theme

    /// The message that this one answers shall be shown.
    signal quoteOpened(string message)

    readonly property int gap: row.showsTime || row.startsUnread ? 0 : row.grouped ? Theme.space4 : Theme.space12
    readonly property bool hasAvatar: theme.avatars && !(model.own && model.direct)
    readonly property int side: hasAvatar ? 38 : 0

    implicitHeight: model.line ? line.implicitHeight + 12 : gap + content.implicitHeight
    Accessible.role: Accessible.ListItem
    Accessible.name: model.summary

    MessageBubbleModel {
        id: model

        row: bubble.row
        room: bubble.room
    }

    Rectangle {
        anchors.fill: parent
        radius: Theme.codeRadius
        visible: bubble.row.highlighted || bubble.row.selected
        color: Theme.highlight
    }

    Label {
        id: line

        y: 6
        width: parent.width
        visible: text !== ""
        style: Label.Callout
        color: Theme.secondary
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: model.line
        Accessible.ignored: true
    }

    ChatAvatar {
        x: model.own ? parent.width - width : 0
        y: bubble.gap + model.avatarTop
        size: 30
        visible: bubble.hasAvatar && !bubble.row.grouped && !model.line
        name: model.avatarName
        url: model.avatarUrl
    }

    MessageContent {
        id: content

        x: model.own ? parent.width - bubble.side - width : bubble.side
        y: bubble.gap
        width: model.widest
        theme: bubble.theme
        room: bubble.room
        own: model.own
        widest: model.widest
        entries: model.elements
        onQuoteOpened: message => bubble.quoteOpened(message)
        onReacted: emoji => model.react(emoji)
    }
}
