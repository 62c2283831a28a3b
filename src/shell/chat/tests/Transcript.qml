import QtQuick
import Vyn

/// The messages of a chat, without the title and the composer.
Rectangle {
    id: transcript

    required property Conversation conversation
    required property ChatStore store
    required property bool group
    property AppAppearance appearance: null
    property bool dark: false

    width: 700
    height: 720
    color: Theme.content
    Component.onCompleted: Theme.mode = dark ? Theme.Dark : Theme.Light

    ChatTheme {
        id: look

        appearance: transcript.appearance
        group: transcript.group
    }

    MessageList {
        objectName: "list"
        anchors.fill: parent
        reducedMotion: true
        timeLabel: TimeLabel {
            theme: look
        }
        unreadMarker: UnreadMarker {
            theme: look
        }
        messageRow: MessageBubble {
            conversation: transcript.conversation
            store: transcript.store
            theme: look
        }
        sendRow: OutgoingBubble {
            conversation: transcript.conversation
            store: transcript.store
            theme: look
        }
    }
}
