import QtQuick
import Vyn

/// A chat with what can stand beside it: the answers to a message.
FocusScope {
    id: screen

    required property ChatStore store
    required property Conversation room
    /// The chat has a window of its own.
    property bool ownWindow: false
    /// The message whose answers stand beside the chat; empty for none.
    property string thread
    readonly property bool opened: thread !== ""
    readonly property int paneWidth: 308
    /// How much of the pane shows.
    property real progress: opened ? 1 : 0

    /// Goes on with the message. False where none can be written.
    function write(text: string): bool {
        return chat.write(text);
    }

    Behavior on progress {
        NumberAnimation {
            duration: Theme.paneTime
            easing.type: Easing.InOutQuad
        }
    }

    ConversationView {
        id: chat

        width: Math.round(parent.width - screen.progress * screen.paneWidth)
        height: parent.height
        focus: true
        store: screen.store
        room: screen.room
        ownWindow: screen.ownWindow
        finalWidth: screen.width - (screen.opened ? screen.paneWidth : 0)
        onRepliesWanted: message => screen.thread = message
    }

    // Each message gets a pane of its own. The last one stays until it has moved out.
    Loader {
        id: pane

        property string shown

        x: chat.width
        width: screen.paneWidth
        height: parent.height
        active: screen.progress > 0
        sourceComponent: replies

        Connections {
            target: screen

            function onThreadChanged() {
                if (!screen.opened) {
                    chat.forceActiveFocus();
                    return;
                }
                pane.shown = screen.thread;
                pane.sourceComponent = null;
                pane.sourceComponent = replies;
            }
        }
    }

    Component {
        id: replies

        ReplyPanel {
            room: screen.room
            messageId: pane.shown
            onClosed: screen.thread = ""
            onJumped: message => chat.jumpTo(message)
        }
    }
}
