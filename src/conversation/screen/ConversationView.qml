import QtQuick
import Vyn

/// A chat on the screen: its title and its messages, and the composer over their lower end. It stays with the
/// chat that it is made for; another chat takes a new view.
FocusScope {
    id: screen

    required property ChatStore store
    required property Conversation room
    /// The chat has a window of its own.
    property bool ownWindow: false
    /// The width that the view is on its way to.
    property int finalWidth: 0
    readonly property string actionError: model.actionError
    /// Somebody is asked where messages shall go.
    property bool forwarding: false
    /// How many transcripts lie over the chat.
    property int transcripts: 0

    /// The answers to a message shall stand beside the chat.
    signal repliesWanted(string message)
    /// What there is to know of the chat shall stand beside it, or go.
    signal infoWanted
    /// The chat is searched: what stands beside it goes.
    signal searching

    /// Goes on with the message. False where none can be written.
    function write(text: string): bool {
        if (footer.writable)
            footer.write(text);
        return footer.writable;
    }

    /// Shows that message of the chat.
    function jumpTo(message: string) {
        model.timeline.jumpTarget = message;
    }

    /// Lets the person select messages, this one first.
    function select(message: string) {
        model.selection.begin(message);
    }

    /// Asks where messages shall go, by their ids.
    function forward(messages: var) {
        forwardSheet.createObject(screen, { values: { store: screen.store, room: screen.room, messages: messages } }).begin();
    }

    /// Photos, videos, files and links of the chat.
    function showSharedMedia() {
        attachments.showShared();
    }

    /// What was said in a voice session.
    function showTranscript(session: string) {
        transcriptSheet.createObject(screen, { values: { room: screen.room, timeline: model.timeline, session: session } }).begin();
    }

    function searchHistory() {
        search.open();
    }

    function showHistory(history: var) {
        historySheet.createObject(screen, { values: { room: screen.room, theme: look, history: history } }).begin();
    }

    Accessible.role: Accessible.Pane
    Accessible.name: header.chatName

    ConversationViewModel {
        id: model

        store: screen.store
        room: screen.room
        ownWindow: screen.ownWindow
        windowActive: screen.Window.active
        covered: screen.forwarding || screen.transcripts > 0 || search.covering || pages.sheets > 0 || attachments.sheets > 0
    }

    ChatTheme {
        id: look

        appearance: model.appearance
        group: model.group
    }

    // Sheets have no photo behind them.
    ChatTheme {
        id: rowLook

        appearance: model.appearance
        group: model.group
        overPhoto: backdrop.hasPhoto
    }

    ChatBackdrop {
        id: backdrop

        anchors.fill: parent
        room: screen.room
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
        collection: model.collection
        onSeen: (messages, end, start, revision) => model.report(messages, end, start, revision)
        Accessible.role: Accessible.List
        Accessible.name: qsTr("Messages")
        Keys.onPressed: event => pages.enabled && pages.pressed(event)

        olderRow: OlderRow {
            theme: rowLook
            loading: model.loadingOlder
            onClicked: model.timeline.loadOlder()
        }
        unreadMarker: UnreadMarker {
            theme: rowLook
        }
        timeLabel: TimeLabel {
            theme: rowLook
        }
        messageRow: MessageBubble {
            room: screen.room
            store: screen.store
            theme: rowLook
            still: !list.scrolling
            onQuoteOpened: message => model.timeline.jumpTarget = message
            onHistoryOpened: history => screen.showHistory(history)
            onTranscriptWanted: session => screen.showTranscript(session)
            onDecisionOpened: (target, option) => decisions.open(target, option)
            onMediaOpened: media => photos.open(media)
            onLinkOpened: link => pages.openLink(link, this)
            onSelectionToggled: model.selection.toggle(row.messageId)
            onUnfolding: list.stay()
            onPageWanted: page => pages.show(page, this)
            onSenderClicked: again => pages.senderClicked(this, again)
        }
        sendRow: OutgoingBubble {
            room: screen.room
            store: screen.store
            theme: rowLook
            onQuoteOpened: message => model.timeline.jumpTarget = message
            onUnfolding: list.stay()
            onAnswered: footer.edit()
        }
        typingRow: TypingDots {
            theme: rowLook
            names: model.typingNames
            summary: model.typingSummary
        }
    }

    MessagePages {
        id: pages

        anchors.fill: list
        // Clicks and keys choose messages then.
        enabled: !model.selection.active
        store: screen.store
        room: screen.room
        list: list
        onRepliesWanted: message => screen.repliesWanted(message)
        onAskWanted: messages => asking.ask(messages, screen.room)
        onForwardWanted: messages => screen.forward(messages)
        onSelectionWanted: message => screen.select(message)
    }

    QuickAskPlace {
        id: asking

        store: screen.store
        onAsked: messages => model.selection.endOf(messages)
    }

    PhotoSources {
        id: photos

        room: screen.room
        timeline: model.timeline
        view: list
    }

    DecisionPages {
        id: decisions
    }

    AttachmentPages {
        id: attachments

        room: screen.room
        theme: look
        onMessageWanted: message => screen.jumpTo(message)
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

    Spinner {
        anchors.centerIn: parent
        size: 20
        visible: model.loadingFirst
    }

    EmptyState {
        anchors.centerIn: parent
        width: Math.min(implicitWidth, parent.width - 2 * Theme.space16)
        visible: model.empty
        icon: "bubble.left.and.bubble.right"
        title: qsTr("No messages yet")

        TextPlate {
            anchors.margins: -Theme.space12
            theme: rowLook
        }
    }

    BackdropFade {
        anchors.fill: parent
        backdrop: backdrop
        above: header.height
        below: footer.height
    }

    // Messages don't show through a notice.
    Rectangle {
        width: parent.width
        height: header.height
        visible: header.hasNotice
        color: backdrop.upper
    }

    ChatHeader {
        id: header

        width: parent.width
        store: screen.store
        room: screen.room
        model: model
        onInfoWanted: screen.infoWanted()
        onSearchWanted: {
            screen.searching();
            screen.searchHistory();
        }
    }

    JumpControls {
        anchors.right: parent.right
        anchors.bottom: footer.top
        visible: model.timeline.positioned && !model.jumping
        room: screen.room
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
        room: screen.room
        model: model
        theme: rowLook
        onPaged: key => list.turn(key)
        onAskWanted: messages => asking.ask(messages, screen.room)
        onForwardWanted: messages => screen.forward(messages)
    }

    HistorySearch {
        id: search

        store: screen.store
        room: screen.room
        ownWindow: screen.ownWindow
        onMessageWanted: message => screen.jumpTo(message)
    }

    LinkPages {
        anchors.horizontalCenter: parent.horizontalCenter
        y: header.height
        store: screen.store
        room: screen.room
    }

    FileDrop {
        anchors.fill: parent
        // Also while messages are being selected.
        enabled: model.restriction === ""
        place: screen.room
        onDropped: files => footer.attach(files)
    }

    Component {
        id: forwardSheet

        LateSheet {
            id: forwards

            view: "ForwardSheet"
            onAboutToShow: screen.forwarding = true
            onClosed: screen.forwarding = false

            Connections {
                target: forwards.sheet

                function onForwarded() {
                    model.selection.end();
                }
            }
        }
    }

    Connections {
        target: model.timeline

        function onCallOpened(session: string) {
            screen.showTranscript(session);
        }
    }

    Component {
        id: transcriptSheet

        LateSheet {
            view: "CallTranscriptSheet"
            onAboutToShow: ++screen.transcripts
            onClosed: --screen.transcripts
        }
    }

    Component {
        id: historySheet

        LateSheet {
            id: histories

            view: "ForwardedHistorySheet"

            Connections {
                target: histories.sheet

                function onHistoryOpened(history: var) {
                    screen.showHistory(history);
                }
            }
        }
    }

    // A sheet that lies over the chat tells itself what went wrong there.
    Loader {
        active: screen.actionError !== "" && !screen.forwarding

        sourceComponent: Alert {
            title: qsTr("Couldn’t complete the action")
            text: screen.actionError
            Component.onCompleted: open()
            onClosed: {
                model.dismissError();
                if (screen.actionError !== "")
                    open();
            }
        }
    }
}
