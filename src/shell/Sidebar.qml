import QtQuick
import Vyn

/// The rail, and the list that it has selected: the chats or the contacts.
FocusScope {
    id: sidebar

    required property AppStateViewModel model
    required property ChatStore chats
    required property WindowNavigation navigation
    readonly property ContactsStore directory: navigation.people ? navigation.directory : null

    /// Emitted to reload everything that the sidebar shows.
    signal refreshing
    /// Emitted to move the focus to the open chat.
    signal entered

    /// Moves the focus to the list.
    function enter() {
        if (directory)
            (contacts.item as ContactsList)?.enter();
        else
            inbox.enter();
    }

    /// Adds text to the search field.
    function search(text: string): bool {
        field.forceActiveFocus(Qt.OtherFocusReason);
        field.cursorPosition = field.length;
        if (!UserInput.compose())
            field.insert(field.length, text);
        return true;
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.sidebar
    }

    ChatRail {
        id: rail

        width: WindowSize.railWidth
        height: parent.height
        model: sidebar.model
        navigation: sidebar.navigation
        onChosen: UserInput.usesKeyboard() && sidebar.enter()
    }

    Item {
        id: header

        anchors.left: rail.right
        anchors.right: parent.right
        height: 52

        DragArea {
            anchors.fill: parent
        }

        ToolbarSearch {
            id: field

            x: Theme.space16
            y: 7
            width: add.x - Theme.space14 - x
            scope: sidebar.directory ? sidebar.directory.searchTitle : qsTr("Search chats and messages")
            value: sidebar.directory ? sidebar.directory.search : sidebar.navigation.search
            onEdited: value => {
                if (sidebar.directory)
                    sidebar.directory.search = value;
                else
                    sidebar.navigation.setSearch(value);
            }
            onAbandoned: sidebar.entered()
            onAccepted: sidebar.directory || inbox.openFirst()
            onPassed: sidebar.enter()

            Connections {
                target: sidebar.navigation

                function onSearchStarted() {
                    field.forceActiveFocus(Qt.ShortcutFocusReason);
                    field.selectAll();
                }
            }

            FilterMenuButton {
                visible: !sidebar.directory
                text: qsTr("Filter chats")
                filters: sidebar.chats.focus.filters
                selection: sidebar.chats.focus.filter
                marksAllRead: true
                onChosen: filter => sidebar.chats.focus.choose(filter)
                onMarkingAllRead: sidebar.navigation.markAllAsRead()
                onRefreshing: sidebar.refreshing()
            }

            Loader {
                active: sidebar.directory !== null

                sourceComponent: FilterMenuButton {
                    text: qsTr("Filter contacts")
                    filters: sidebar.directory.directories
                    selection: sidebar.directory.tab
                    onChosen: tab => sidebar.directory.tab = tab
                    onRefreshing: sidebar.refreshing()
                }
            }
        }

        AddMenuButton {
            id: add

            x: parent.width - width - Theme.space16
            y: 7
            navigation: sidebar.navigation
        }
    }

    DueReminderBar {
        id: reminder

        anchors.left: rail.right
        anchors.right: parent.right
        anchors.top: header.bottom
        store: sidebar.chats
        onListWanted: ProgramWindows.openSettings("reminders")
    }

    Item {
        id: disk

        anchors.left: rail.right
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        height: notice.visible ? notice.height + 2 * Theme.space8 : 0

        StorageNotice {
            id: notice

            x: Theme.space8
            y: Theme.space8
            width: parent.width - 2 * x
        }
    }

    ChatInboxView {
        id: inbox

        anchors.left: rail.right
        anchors.right: parent.right
        anchors.top: reminder.bottom
        anchors.bottom: disk.top
        focus: !sidebar.directory
        visible: !sidebar.directory
        chats: sidebar.chats
        onFailed: message => sidebar.navigation.actionError = message
        onSearchWanted: field.forceActiveFocus(Qt.TabFocusReason)
        onRefreshing: sidebar.refreshing()
        onEntered: sidebar.entered()
    }

    LazyView {
        id: contacts

        anchors.left: rail.right
        anchors.right: parent.right
        anchors.top: reminder.bottom
        anchors.bottom: disk.top
        wanted: sidebar.directory !== null
        view: "ContactsList"
        values: ({ directory: sidebar.navigation.directory, chats: sidebar.chats })
        handlers: ({
            messageWanted: subject => sidebar.navigation.open(subject),
            chosen: () => sidebar.navigation.cancelOpening(),
            vynsWanted: () => sidebar.navigation.vynsWanted(),
            searchWanted: () => sidebar.navigation.startSearch(),
            refreshing: () => sidebar.refreshing(),
            entered: () => sidebar.entered()
        })
    }

    Separator {
        anchors.right: parent.right
        height: parent.height
        upright: true
    }
}
