import QtQuick
import Vyn

/// A message in the transcript: who says it, what, and what became of it.
Item {
    id: bubble

    required property TranscriptRow row
    required property Conversation room
    required property ChatStore store
    required property ChatTheme theme
    /// The list does not move.
    property bool still: true

    /// The message that this one answers shall be shown.
    signal quoteOpened(string message)
    /// The row is about to grow, or to shrink, because the user wants it.
    signal unfolding

    readonly property int gap: row.showsTime || row.startsUnread ? 0 : row.grouped && !model.call ? Theme.space4 : Theme.space12
    readonly property bool hasAvatar: theme.avatars && !(model.own && model.direct)
    readonly property int side: hasAvatar ? 38 : 0

    implicitHeight: content.y + content.implicitHeight
    Accessible.role: Accessible.ListItem
    Accessible.name: model.summary

    MessageBubbleModel {
        id: model

        row: bubble.row
        room: bubble.room
        store: bubble.store
        still: bubble.still
    }

    Rectangle {
        anchors.fill: parent
        radius: Theme.codeRadius
        visible: bubble.row.highlighted || bubble.row.selected
        color: Theme.highlight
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

        x: model.line ? 0 : model.own ? parent.width - bubble.side - width : bubble.side
        y: model.line ? 0 : bubble.gap
        width: widest
        alignment: model.line ? 0.5 : own ? 1 : 0
        theme: bubble.theme
        room: bubble.room
        own: model.own
        widest: model.line ? parent.width : model.widest
        selectable: model.selectable
        entries: model.elements
        onQuoteOpened: message => bubble.quoteOpened(message)
        onReacted: emoji => model.react(emoji)
        onPhotosToggled: first => {
            bubble.unfolding();
            model.togglePhotos(first);
        }
    }
}
