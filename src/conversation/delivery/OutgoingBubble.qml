import QtQuick
import Vyn

/// A message that is being sent, with its status below it.
Item {
    id: bubble

    required property TranscriptRow row
    required property Conversation conversation
    required property ChatStore store
    required property ChatTheme theme

    /// See `MessageContent.wanted`.
    signal wanted(string page, var values)
    /// Emitted before the row changes its height because of a click.
    signal unfolding
    /// Emitted when the user has retried, edited or removed a failed message.
    signal answered

    /// Empty, because there is no message yet. See `MessageMenus.take`.
    readonly property string messageId: ""
    readonly property Item column: content
    readonly property int side: theme.avatars && !model.direct ? 38 : 0
    /// The same gap as above the sent message that replaces this row.
    readonly property int gap: row.showsTime ? 0 : row.grouped ? Theme.space4 : Theme.space12

    implicitHeight: content.y + content.implicitHeight + 5 + status.implicitHeight
    Accessible.role: Accessible.ListItem
    Accessible.name: model.summary

    OutgoingBubbleModel {
        id: model

        row: bubble.row
        conversation: bubble.conversation
        store: bubble.store
        onAnswered: bubble.answered()
    }

    ChatAvatar {
        x: parent.width - width
        y: bubble.gap
        size: 30
        visible: bubble.side > 0 && !bubble.row.grouped
        name: model.avatarName
        url: model.avatarUrl

        ProfileButton {
            anchors.fill: parent
            store: bubble.store
            subject: model.sender
            offersMessage: false
        }
    }

    MessageContent {
        id: content

        x: parent.width - bubble.side - width
        y: bubble.gap
        width: model.widest
        theme: bubble.theme
        conversation: bubble.conversation
        own: true
        widest: model.widest
        entries: model.elements
        onWanted: (page, values) => bubble.wanted(page, values)
        onUnfolding: bubble.unfolding()
    }

    OutgoingStatus {
        id: status

        x: content.x + content.width - width - theme.plateSide
        y: content.y + content.implicitHeight + 5
        widest: model.widest
        theme: bubble.theme
        send: model
    }
}
