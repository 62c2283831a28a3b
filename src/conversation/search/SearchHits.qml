import QtQuick
import Vyn

/// The list of search results. The arrow keys move through it, and Return opens a result.
FocusScope {
    id: view

    required property QueryEditor search
    required property ChatStore store
    /// The chat that is searched, or null for all chats.
    property Conversation conversation: null
    /// Searches for chats, and only shows a few messages.
    property bool overview: false
    readonly property Item keyboard: Window.activeFocusItem
    /// The item that had the focus when `openFirst` was called.
    property Item initialFocus: null

    /// Emitted when a result is opened: a chat, or this message.
    signal opened(string message)
    /// Emitted when a result was opened by keyboard, to move the focus there.
    signal entered
    /// Emitted to show all messages instead of the overview.
    signal allWanted
    /// Emitted to return the focus to the search field.
    signal focusSearchWanted

    // Don't open the first result any more if the person has moved the focus elsewhere in the window.
    onKeyboardChanged: {
        if (initialFocus && keyboard && keyboard !== initialFocus)
            hits.cancelOpenFirst();
    }

    /// Opens the first result as soon as it has been found.
    function openFirst() {
        list.typed = true;
        initialFocus = keyboard;
        hits.openFirst();
    }

    /// Moves the focus to the result that was opened last, or to the first one.
    function enter() {
        if (hits.openedRow >= 0)
            list.go(hits.openedRow, Qt.NoModifier);
        else if (list.count > 0)
            list.enter();
    }

    SearchHitsModel {
        id: hits

        search: view.search
        store: view.store
        conversation: view.conversation
        overview: view.overview
        onBegun: row => {
            list.rows.forceLayout();
            if (row === 0)
                list.rows.positionViewAtBeginning();
            else
                list.rows.positionViewAtIndex(row, ListView.Center);
        }
        onOpened: message => {
            view.opened(message);
            if (list.typed)
                view.entered();
        }
    }

    PopupFactory {
        id: menu

        Menu {
            id: things

            property string message
            property chat chat
            property bool isHidden: false

            MenuItem {
                offered: things.isHidden
                text: qsTr("Show in Chats")
                icon.name: "eye"
                onTriggered: hits.showInChats(things.chat)
            }

            MenuItem {
                offered: !things.isHidden
                text: qsTr("Filter by Sender")
                icon.name: "person"
                onTriggered: hits.filterBySender(things.message)
            }
        }
    }

    PopupFactory {
        id: profile

        ProfilePopover {
            store: view.store
        }
    }

    RowList {
        id: list

        property bool typed: false

        /// Returns null if there are no entries for this result.
        function makeMenu(row: SearchHitRow): Menu {
            const isHidden = row.message === "" && hits.isHidden(row.chat);
            if (!isHidden && (row.message === "" || view.overview))
                return null;
            return menu.make(view, { message: row.message, chat: row.chat, isHidden: isHidden });
        }

        anchors.fill: parent
        focus: true
        Accessible.name: qsTr("Search results")
        spacing: 0
        rows.reuseItems: true
        rows.cacheBuffer: 0
        model: hits.rows
        onExited: view.focusSearchWanted()
        rows.section.property: "section"
        rows.section.delegate: Label {
            required property string section

            leftPadding: 16
            topPadding: 8
            bottomPadding: 2
            style: Label.Footnote
            font.weight: Font.Medium
            color: Theme.secondary
            text: section
            Accessible.role: Accessible.Heading
        }

        delegate: SearchHitRow {
            store: view.store
            term: hits.term
            opened: index === hits.openedRow
            overview: view.overview
            maxLines: view.overview ? 2 : 3
            onClicked: {
                list.typed = UserInput.usesKeyboard();
                hits.open(index);
            }
            onMenuWanted: control => list.makeMenu(this)?.openAt(control)
            onProfileWanted: profile.make(this, { subject: hits.profile(chat) }).openBeside(picture)
        }

        footer: Column {
            width: list.width
            topPadding: Theme.space8
            spacing: Theme.space12

            LinkButton {
                x: 16
                visible: text !== ""
                text: hits.moreTitle
                onClicked: hits.load()
            }

            LinkButton {
                x: 16
                visible: hits.offersAll
                text: qsTr("Show all messages")
                onClicked: view.allWanted()
            }

            Spinner {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: hits.starting
            }

            FailureRow {
                // Aligns the icon with the texts of the rows.
                x: 6
                width: parent.width - 2 * x
                message: hits.error
                onRetried: hits.load()
            }
        }
    }

    OutcomeText {
        anchors.centerIn: parent
        color: Theme.secondary
        text: hits.emptyTitle
    }
}
