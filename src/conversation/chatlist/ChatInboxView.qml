import QtQuick
import Vyn

/// The list of chats in the sidebar.
FocusScope {
    id: view

    required property ChatStore chats
    readonly property InboxFocus chosen: chats.focus
    readonly property int filter: chosen.filter
    readonly property Conversation openChat: chats.active

    signal failed(string message)
    /// Emitted to reload everything in the sidebar.
    signal refreshing
    /// Emitted to move the focus to the open chat.
    signal entered
    /// Emitted to move the focus to the search field.
    signal searchWanted

    /// Opens the first search result.
    function openFirst() {
        found.item?.openFirst();
    }

    /// Moves the focus to the list.
    function enter() {
        if (chatList.searching)
            found.item?.enter();
        else if (chatList.showsApprovals)
            approvals.item?.enter();
        else
            list.enter();
    }

    function showOpenChat() {
        if (chatList.openRow < 0 || !list.hasHeight)
            return;
        // Without this, a row that hasn't been created yet would be moved to the upper edge, even if its
        // position is already visible.
        list.rows.forceLayout();
        list.rows.positionViewAtIndex(chatList.openRow, ListView.Contain);
    }

    function showTop() {
        list.rows.positionViewAtBeginning();
        showOpenChat();
    }

    function makeMenu(row: ChatRow): ChatRowMenu {
        const content = row.content;
        return menu.make(view, {
            chat: content.chat,
            unread: content.unread,
            pinned: content.pinned,
            muted: content.muted
        });
    }

    onFilterChanged: Qt.callLater(showTop)
    // Its row may have moved just before, and the list shows that only in the next turn of the event loop.
    onOpenChatChanged: Qt.callLater(showOpenChat)
    Component.onCompleted: showOpenChat()

    ChatInboxViewModel {
        id: chatList

        chats: view.chats
        hovered: list.hovered
        hoveredRow: list.hoveredRow?.index ?? -1
        scrolled: list.rows.indexAt(0, list.rows.contentY) > 0
        onFailed: message => view.failed(message)
        onOpenChatAppeared: view.showOpenChat()
    }

    PopupFactory {
        id: menu

        ChatRowMenu {
            inbox: chatList
        }
    }

    Component {
        id: profile

        LazySheet {
            view: "ProfilePopover"
        }
    }

    LazyView {
        id: found

        anchors.fill: parent
        view: "ChatSearch"
        values: ({ chats: view.chats })
        handlers: ({ entered: () => view.entered(), focusSearchWanted: () => view.searchWanted() })
        wanted: chatList.searching
    }

    Column {
        id: notes

        width: parent.width
        visible: !chatList.searching

        ActiveFilterBar {
            width: parent.width
            visible: view.chosen.filter !== 0
            title: view.chosen.filters[view.chosen.filter].title
            iconName: view.chosen.filters[view.chosen.filter].icon
            onCleared: view.chosen.choose(0)
        }

        FailureRow {
            x: Theme.space6
            width: parent.width - 2 * x
            message: view.chosen.error
            onRetried: ++view.chosen.revision
        }

        FailureRow {
            x: Theme.space6
            width: parent.width - 2 * x
            message: view.chats.inbox.error
            onRetried: view.refreshing()
        }
    }

    RowList {
        id: list

        readonly property bool hasHeight: height > 0
        readonly property bool spoken: ScreenReader.running
        property ChatRow hoveredRow: null

        anchors.top: notes.bottom
        anchors.bottom: undo.top
        width: parent.width
        visible: !chatList.searching && !chatList.showsApprovals
        focus: visible
        hoverEnabled: true
        // The list was hidden by a search or by the contacts.
        onVisibleChanged: visible && view.showOpenChat()
        onHasHeightChanged: settling.restart()
        Accessible.name: qsTr("Chats")
        spacing: 0
        rows.topMargin: 4
        rows.reuseItems: true
        // Rows that are created in advance would slow down the first scrolling.
        rows.cacheBuffer: 0
        model: chatList.rows
        selected: chatList.openRow
        onMoved: row => spoken ? passing.wait(rows.itemAtIndex(row)) : chatList.openAt(row)
        onEntered: {
            passing.stop();
            view.entered();
        }

        // Screen readers query everything that comes with a chat before they read its name. So only open the
        // chat after its name was read, and not at all if the person moves on.
        Timer {
            id: passing

            property chat reached

            function wait(row: ChatRow) {
                reached = row.content.chat;
                restart();
            }

            function finish() {
                stop();
                list.stepping = true;
                chatList.open(reached);
                list.stepping = false;
            }

            interval: 600
            onTriggered: finish()
        }

        // Keys that don't move on are meant for the chat whose name was just read, so open it first.
        Keys.onShortcutOverride: event => {
            const moves = [Qt.Key_Up, Qt.Key_Down, Qt.Key_PageUp, Qt.Key_PageDown, Qt.Key_Home, Qt.Key_End].includes(event.key);
            if (passing.running && !moves)
                passing.finish();
        }
        // After a click elsewhere, another chat must not open.
        onActiveFocusChanged: activeFocus || passing.stop()

        // Wait until everything around the list has its size.
        Timer {
            id: settling

            interval: 0
            onTriggered: view.showOpenChat()
        }

        delegate: ChatRow {
            inbox: chatList
            onHoveredChanged: {
                if (hovered)
                    list.hoveredRow = this;
                else if (list.hoveredRow === this)
                    list.hoveredRow = null;
            }
            onClicked: {
                passing.stop();
                chatList.open(chat);
            }
            onDoubleClicked: chatList.openWindow(chat)
            onMenuWanted: control => view.makeMenu(this).openAt(control)
            onProfileWanted: profile.createObject(this, { values: { store: view.chats, subject: chatList.profile(chat) } }).make().openBeside(picture)
        }

        footer: MoreRows {
            text: chatList.pageTitle
            enabled: !chatList.loadingPage
            onWanted: chatList.loadPage()
        }
    }

    LazyView {
        id: approvals

        anchors.fill: list
        focus: false
        view: "ApprovalList"
        values: ({ store: view.chats })
        wanted: chatList.showsApprovals
    }

    Spinner {
        anchors.centerIn: list
        visible: chatList.starting && !chatList.searching
    }

    Label {
        anchors.centerIn: list
        visible: !chatList.searching
        color: Theme.secondary
        text: chatList.emptyTitle
    }

    Item {
        id: undo

        anchors.bottom: parent.bottom
        width: parent.width
        height: visible ? 54 : 0
        visible: chatList.canUndoHiding
        // The undo also ends when the contacts replace the chats.
        onVisibleChanged: visible || chatList.endUndo()

        Surface {
            anchors.fill: parent
            anchors.margins: Theme.space10
            material: Surface.Glass

            Label {
                id: news

                anchors.left: parent.left
                anchors.leftMargin: Theme.space14
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                text: qsTr("Chat hidden")

                Announcement {
                    id: voice
                }
            }

            Connections {
                target: chatList

                function onChatHidden() {
                    voice.announce(news.text);
                }
            }

            LinkButton {
                anchors.right: parent.right
                anchors.rightMargin: Theme.space14
                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Undo")
                onClicked: chatList.undoHiding()
            }
        }
    }
}
