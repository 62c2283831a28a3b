import QtQuick
import Vyn

/// A chat with what can stand beside it: the answers to a message, or what there is to know of the chat.
FocusScope {
    id: screen

    required property ChatStore store
    required property Conversation room
    /// The chat has a window of its own.
    property bool ownWindow: false
    /// The message whose answers stand beside the chat; empty for none.
    property string thread
    /// The answers come before it.
    property bool showsInfo: false
    readonly property bool opened: thread !== "" || showsInfo
    /// Where there is no room for both, it lies over all of the chat: half a message can't be read.
    readonly property int paneWidth: width < 308 + 300 ? width : 308
    readonly property bool covers: opened && paneWidth === width
    /// How much of the pane shows.
    property real progress: opened ? 1 : 0

    /// Goes on with the message. False where none can be written.
    function write(text: string): bool {
        uncover();
        return chat.write(text);
    }

    function uncover() {
        if (!covers)
            return;
        showsInfo = false;
        thread = "";
    }

    function widthBeside(pane: real): int {
        return Math.round(width - (paneWidth < width ? pane : 0));
    }

    Behavior on progress {
        NumberAnimation {
            duration: Theme.paneTime
            easing.type: Easing.InOutQuad
        }
    }

    ConversationView {
        id: chat

        width: screen.widthBeside(screen.progress * screen.paneWidth)
        height: parent.height
        // Nobody reads or writes where nothing is seen.
        visible: !screen.covers || screen.progress < 1
        focus: true
        store: screen.store
        room: screen.room
        ownWindow: screen.ownWindow
        showsInfo: screen.showsInfo
        finalWidth: screen.widthBeside(screen.opened ? screen.paneWidth : 0)
        onRepliesWanted: message => {
            screen.thread = message;
            screen.showsInfo = false;
        }
        onInfoWanted: {
            screen.showsInfo = !screen.showsInfo;
            screen.thread = "";
        }
        onMessaged: screen.showsInfo = false
        onSearching: {
            screen.showsInfo = false;
            screen.thread = "";
        }
    }

    // What lies below the pane takes nothing that is meant for it.
    MouseArea {
        anchors.fill: pane
        enabled: pane.active
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        onWheel: event => event.accepted = true
    }

    // Each message gets a pane of its own. The last pane stays until it has moved out.
    Loader {
        id: pane

        property string shown

        function show() {
            // `opened` may hear of it later.
            if (screen.thread === "" && !screen.showsInfo) {
                // A sheet that the pane has opened keeps the keyboard.
                if (activeFocus && Hands.useKeys())
                    chat.forceActiveFocus(Qt.TabFocusReason);
                else
                    chat.focus = true;
                return;
            }
            sourceComponent = null;
            shown = screen.thread;
            sourceComponent = shown !== "" ? replies : info;
            // Whoever uses keys alone wouldn't find it.
            if (Hands.useKeys())
                forceActiveFocus(Qt.TabFocusReason);
            else if (screen.covers)
                forceActiveFocus(Qt.OtherFocusReason);
        }

        x: Math.round(screen.width - screen.progress * screen.paneWidth)
        width: screen.paneWidth
        height: parent.height
        active: screen.progress > 0

        Connections {
            target: screen

            function onThreadChanged() {
                pane.show();
            }

            function onShowsInfoChanged() {
                if (screen.thread === "")
                    pane.show();
            }
        }
    }

    Separator {
        x: pane.x
        height: parent.height
        // At the chat's own edge there is one already.
        visible: pane.active && pane.width < screen.width
        upright: true
    }

    Component {
        id: replies

        LateView {
            view: "ReplyPanel"
            values: ({ room: screen.room, messageId: pane.shown })
            handlers: ({
                closed: () => screen.thread = "",
                jumped: message => {
                    screen.uncover();
                    chat.jumpTo(message);
                }
            })
        }
    }

    Component {
        id: info

        LateView {
            view: "ChatInfo"
            values: ({ store: screen.store, room: screen.room, ownWindow: screen.ownWindow })
            handlers: ({
                closed: () => screen.showsInfo = false,
                jumped: message => chat.jumpTo(message),
                sharedWanted: () => chat.showSharedMedia(),
                searchWanted: () => chat.searchHistory()
            })
        }
    }
}
