import QtQuick
import Vyn

/// A chat with a pane beside it: the replies to a message, or the chat info.
FocusScope {
    id: screen

    required property ChatStore store
    required property Conversation conversation
    property bool ownWindow: false
    /// The message whose replies are shown in the pane, or empty.
    property string thread
    /// The chat info is shown in the pane, unless `thread` is set.
    property bool showsInfo: false
    readonly property bool opened: thread !== "" || showsInfo
    /// If the window is too narrow for both, the pane covers the whole chat.
    readonly property int paneWidth: width < 308 + 300 ? width : 308
    readonly property bool covers: opened && paneWidth === width
    /// How far the pane has slid in, from 0 to 1.
    property real progress: opened ? 1 : 0

    /// Adds text to the message in the composer. Returns false if the user can't write in this chat.
    function write(text: string): bool {
        uncover();
        return chat.write(text);
    }

    /// Opens the chat info at the requests to join the group.
    function showJoinRequests() {
        thread = "";
        showsInfo = false;
        pane.page = ChatInfoModel.Requests;
        showsInfo = true;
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
        // A chat that is completely covered must not mark messages as read or take keys.
        visible: !screen.covers || screen.progress < 1
        focus: true
        store: screen.store
        conversation: screen.conversation
        ownWindow: screen.ownWindow
        showsInfo: screen.showsInfo
        finalWidth: screen.widthBeside(screen.opened ? screen.paneWidth : 0)
        onRepliesWanted: message => {
            screen.thread = message;
            screen.showsInfo = false;
        }
        onInfoWanted: {
            if (!screen.showsInfo)
                pane.page = ChatInfoModel.Overview;
            screen.showsInfo = !screen.showsInfo;
            screen.thread = "";
        }
        onMessaged: screen.showsInfo = false
        onSearching: {
            screen.showsInfo = false;
            screen.thread = "";
        }
    }

    // Prevents clicks and scrolling in the pane from reaching the chat below it.
    MouseArea {
        anchors.fill: pane
        enabled: pane.active
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        onWheel: event => event.accepted = true
    }

    // Creates a new pane for each message. The last one stays until it has slid out.
    Loader {
        id: pane

        property string shown
        /// The page with which the chat info opens.
        property int page: ChatInfoModel.Overview

        function show() {
            // Don't use `opened` here: its binding may not be updated yet.
            if (screen.thread === "" && !screen.showsInfo) {
                // If the focus is in a sheet that the pane has opened, it stays there.
                if (activeFocus && UserInput.usesKeyboard())
                    chat.forceActiveFocus(Qt.TabFocusReason);
                else
                    chat.focus = true;
                return;
            }
            sourceComponent = null;
            shown = screen.thread;
            sourceComponent = shown !== "" ? replies : info;
            // Without a mouse, people couldn't reach the pane otherwise.
            if (UserInput.usesKeyboard())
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
        // If the pane covers the chat, there is already a line at the edge.
        visible: pane.active && pane.width < screen.width
        upright: true
    }

    Component {
        id: replies

        LazyView {
            view: "ReplyPanel"
            values: ({ conversation: screen.conversation, messageId: pane.shown })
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

        LazyView {
            view: "ChatInfo"
            values: ({ store: screen.store, conversation: screen.conversation, ownWindow: screen.ownWindow, page: pane.page })
            handlers: ({
                closed: () => screen.showsInfo = false,
                jumped: message => chat.jumpTo(message),
                sharedWanted: () => chat.showSharedMedia(),
                searchWanted: () => chat.searchHistory()
            })
        }
    }
}
