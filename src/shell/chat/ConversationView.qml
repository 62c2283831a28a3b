import QtQuick
import QtQuick.Templates as T
import Vyn

/// A chat with its title, messages and composer. `conversation` never changes: each chat gets a new view.
FocusScope {
    id: screen

    required property ChatStore store
    required property Conversation conversation
    property bool ownWindow: false
    /// The width at the end of the current animation.
    property int finalWidth: 0
    /// The chat info is open beside the chat.
    property bool showsInfo: false
    readonly property bool underSheet: Array.from(T.Overlay.overlay?.visibleChildren ?? []).some(page => page.background?.isSheet ?? false)
    readonly property Item keyboard: Window.activeFocusItem
    /// The message that the last jump led to, until it has got the focus.
    property MessageBubble found: null

    /// Emitted to show the replies to a message beside the chat.
    signal repliesWanted(string message)
    /// Emitted to show or hide the chat info.
    signal infoWanted
    /// Emitted after the profile card of the title has opened a chat.
    signal messaged
    /// Emitted when the search in the chat is opened, to close the pane beside it.
    signal searching

    /// Adds text to the message in the composer. Returns false if the user can't write in this chat.
    function write(text: string): bool {
        if (footer.writable)
            footer.write(text);
        return footer.writable;
    }

    function jumpTo(message: string) {
        model.timeline.jumpTarget = message;
    }

    /// Opens a page of a feature: see `MessagePages.open`.
    function open(page: string, values: var) {
        pages.open(page, values);
    }

    /// Opens the photos, videos, files and links of the chat.
    function showSharedMedia() {
        pages.open("SharedMediaSheet", {});
    }

    function searchHistory() {
        search.open();
    }

    function takeFound() {
        // This is called with a delay, when the view may already be removed from its window.
        if (!found || !Window.window || !pages.rowOf(keyboard))
            return;
        found.stop.forceActiveFocus(Qt.OtherFocusReason);
        found = null;
    }

    /// If the message doesn't get the focus, screen readers have to be told about it.
    function tellFound() {
        if (found && Window.window)
            voice.announce(ScreenReader.nameOf(found));
    }

    Accessible.role: Accessible.Section
    Accessible.name: header.chatName
    onFoundChanged: {
        takeFound();
        Qt.callLater(tellFound);
    }
    // Moving the focus immediately would break the binding of `keyboard`.
    onKeyboardChanged: Qt.callLater(takeFound)

    // If the focused item was removed, such as the buttons of an answered question, the composer gets the
    // focus.
    Timer {
        interval: 0
        running: screen.activeFocus && (screen.keyboard === screen || !screen.keyboard?.visible)
        onTriggered: footer.forceActiveFocus(Qt.OtherFocusReason)
    }

    ConversationViewModel {
        id: model

        store: screen.store
        conversation: screen.conversation
        messageList: list
        ownWindow: screen.ownWindow
        windowActive: screen.Window.active
        covered: !screen.visible || search.covering || screen.underSheet
        onAnnounced: words => voice.announce(words)
    }

    ChatTheme {
        id: look

        appearance: model.appearance
        group: model.group
    }

    // Only for items on top of the background photo. Sheets have no photo behind them, and use `look`.
    ChatTheme {
        id: rowTheme

        appearance: model.appearance
        group: model.group
        overPhoto: backdrop.hasPhoto
    }

    ChatBackdrop {
        id: backdrop

        anchors.fill: parent
        conversation: screen.conversation
    }

    MessageList {
        id: list

        width: parent.width
        height: parent.height
        activeFocusOnTab: true
        topEdge: header.height
        bottomEdge: footer.height
        paneWidth: screen.finalWidth
        reducedMotion: Theme.reducedMotion
        onVisibleMessagesChanged: (messages, end, start, revision) => model.report(messages, end, start, revision)
        onLatestWanted: model.timeline.latest()
        Accessible.role: Accessible.List
        Accessible.name: qsTr("Messages")
        Keys.onPressed: event => pages.pressed(event)

        olderRow: OlderRow {
            theme: rowTheme
            loading: model.loadingOlder
            onClicked: model.timeline.loadOlder()
        }
        unreadMarker: UnreadMarker {
            theme: rowTheme
        }
        timeLabel: TimeLabel {
            theme: rowTheme
        }
        messageRow: MessageBubble {
            readonly property bool sought: row.highlighted

            conversation: screen.conversation
            store: screen.store
            theme: rowTheme
            still: !list.scrolling
            marked: pages.marked !== "" && pages.marked === messageId
            onSoughtChanged: screen.found = sought ? this : null
            onMediaWanted: media => sources.open(media)
            onWanted: (page, values) => pages.openFor(this, page, values)
            onSelectionToggled: model.selection.toggle(row.messageId)
            onUnfolding: list.anchorHere()
            onSenderClicked: again => pages.senderClicked(this, again)
        }
        sendRow: OutgoingBubble {
            conversation: screen.conversation
            store: screen.store
            theme: rowTheme
            onWanted: (page, values) => pages.openFor(this, page, values)
            onUnfolding: list.anchorHere()
            onAnswered: footer.focusMessage()
        }
        typingRow: TypingDots {
            theme: rowTheme
            names: model.typingNames
            summary: model.typingSummary
        }
    }

    Announcement {
        id: voice
    }

    MessageMenus {
        id: pages

        anchors.fill: list
        // While messages are being selected, clicks and keys select them.
        enabled: !model.selection.active
        store: screen.store
        conversation: screen.conversation
        theme: look
        list: list
        timeline: model.timeline
        selection: model.selection
        onRepliesWanted: message => screen.repliesWanted(message)
    }

    PhotoSources {
        id: sources

        conversation: screen.conversation
        timeline: model.timeline
        view: list
    }

    AttachmentPages {
        conversation: screen.conversation
    }

    ScrollBar {
        id: bar

        anchors.right: parent.right
        y: header.height
        height: parent.height - header.height - footer.height
        orientation: Qt.Vertical
        size: list.visibleShare
        position: list.scrollPosition
        active: hovered || pressed || list.scrolling
        onPositionChanged: {
            if (pressed)
                list.scrollTo(position);
        }
    }

    DelayedSpinner {
        anchors.centerIn: parent
        size: 20
        waits: model.loadingFirst
    }

    EmptyState {
        anchors.centerIn: parent
        width: Math.min(implicitWidth, parent.width - 2 * Theme.space16)
        visible: model.empty
        icon: "bubble.left.and.bubble.right"
        title: qsTr("No messages yet")

        TextBackground {
            anchors.margins: -Theme.space12
            theme: rowTheme
        }
    }

    BackdropFade {
        anchors.fill: parent
        backdrop: backdrop
        above: header.height
        below: footer.height
    }

    // Inside the list, because there is no space around it. Above the gradient that fades out the messages.
    FocusRing {
        anchors.margins: 1
        anchors.topMargin: header.height + 1
        anchors.bottomMargin: footer.height + 1
        radius: Theme.codeRadius
        visible: list.activeFocus
    }

    // Prevents messages from showing through a notice. Not completely opaque: see `ChatScrollFade`.
    Rectangle {
        width: parent.width
        height: header.height
        visible: header.hasNotice
        color: Qt.alpha(backdrop.upper, 0.996)
    }

    ChatHeader {
        id: header

        width: parent.width
        store: screen.store
        conversation: screen.conversation
        model: model
        onInfoWanted: screen.infoWanted()
        onMessaged: screen.messaged()
        onSearchWanted: {
            screen.searching();
            screen.searchHistory();
        }
    }

    JumpControls {
        anchors.right: parent.right
        anchors.bottom: footer.top
        visible: model.timeline.positioned && !model.jumping
        conversation: screen.conversation
        timeline: model.timeline
        ownWindow: screen.ownWindow
    }

    Button {
        anchors.right: parent.right
        anchors.bottom: footer.top
        anchors.margins: Theme.space16
        visible: model.jumping
        text: qsTr("Cancel search")
        onClicked: model.timeline.jumpTarget = ""
    }

    ChatFooter {
        id: footer

        anchors.bottom: parent.bottom
        width: parent.width
        focus: true
        conversation: screen.conversation
        model: model
        theme: rowTheme
        showsInfo: screen.showsInfo
        onPaged: key => list.scrollByKey(key)
        // If the selection was started by keyboard, keep the focus on the message.
        onSelectionBegun: (pages.keyed && pages.row ? pages.row : footer).forceActiveFocus(Qt.TabFocusReason)
        onAskWanted: messages => pages.open("AskPage", { messages: messages })
        onForwardWanted: messages => pages.open("ForwardSheet", { messages: messages })
    }

    HistorySearch {
        id: search

        store: screen.store
        conversation: screen.conversation
        ownWindow: screen.ownWindow
        onMessageWanted: message => screen.jumpTo(message)
    }

    LinkPages {
        anchors.horizontalCenter: parent.horizontalCenter
        y: header.height
        store: screen.store
        conversation: screen.conversation
    }

    FileDrop {
        anchors.fill: parent
        // Also enabled while messages are being selected.
        enabled: model.restriction === ""
        place: screen.conversation
        onDropped: files => footer.attach(files)
    }

    Connections {
        target: model.timeline

        function onCallOpened(session: string) {
            pages.open("CallTranscriptSheet", { session: session });
        }
    }
}
