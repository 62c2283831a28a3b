import QtQuick
import QtQuick.Templates as T
import Vyn

/// The directory in the sidebar: the user's contacts, their requests, and whom else there is.
FocusScope {
    id: view

    required property ContactsStore directory
    required property ChatStore chats

    /// The user's own agents are wanted.
    signal vynsWanted
    /// The chat with somebody is wanted.
    signal messageWanted(profileSubject subject)
    /// The person looks at somebody else.
    signal chosen
    /// The search field wants the keyboard.
    signal searchWanted
    /// All that the sidebar shows is wanted anew.
    signal refreshing
    /// The keys are wanted in the open page.
    signal entered

    /// Takes the keyboard to the rows.
    function enter() {
        people.forceActiveFocus(Qt.TabFocusReason);
    }

    ContactsListViewModel {
        id: list

        directory: view.directory
        onChosen: view.chosen()
        onSearching: view.searchWanted()
    }

    Component {
        id: menu

        Menu {
            id: about

            required property profileSubject subject

            onClosed: destroy()

            MenuItem {
                text: qsTr("Message")
                icon.name: "bubble.left"
                onTriggered: view.messageWanted(about.subject)
            }
        }
    }

    Column {
        id: ways

        width: parent.width

        ActiveFilterBar {
            width: parent.width
            visible: !list.isPeople
            title: view.directory.directories[view.directory.tab].title
            iconName: view.directory.directories[view.directory.tab].icon
            onCleared: list.showPeople()
        }

        ContactsWay {
            height: 44
            visible: list.offersVyns
            text: qsTr("My Vyns")
            icon.name: "person.2"
            next: true
            onClicked: view.vynsWanted()
        }

        ContactsWay {
            visible: count > 0
            text: qsTr("Requests")
            icon.name: "tray"
            count: list.waitingRequests
            onClicked: list.showRequests()
        }

        ContactsWay {
            visible: list.offersEverybody
            text: qsTr("Search across Vyn OS")
            icon.name: "person.crop.circle.badge.magnifyingglass"
            ink: Theme.accent
            onClicked: list.searchEverybody()
        }

        FailureRow {
            x: Theme.space6
            width: parent.width - 2 * x
            message: view.directory.error
            onRetried: view.refreshing()
        }
    }

    T.Control {
        id: people

        readonly property int reached: visualFocus ? Math.max(list.selectedRow, 0) : -1

        function step(rows: int) {
            // The first row is marked before anybody was chosen.
            list.step(list.selectedRow < 0 && reached === 0 ? rows + 1 : rows);
            forceActiveFocus(Qt.TabFocusReason);
            focusReason = Qt.TabFocusReason;
            if (list.selectedRow >= 0)
                rowsView.positionViewAtIndex(list.selectedRow, ListView.Contain);
        }

        function enter() {
            list.choose(reached);
            view.entered();
        }

        anchors.top: ways.bottom
        anchors.topMargin: Theme.space8
        anchors.bottom: parent.bottom
        width: parent.width
        focus: true
        focusPolicy: Qt.TabFocus
        // Keys have chosen what it shows, and go on in it.
        onActiveFocusChanged: {
            if (activeFocus && Hands.useKeys())
                focusReason = Qt.TabFocusReason;
        }
        Accessible.ignored: true
        Accessible.name: view.directory.directories[view.directory.tab].title
        Keys.onUpPressed: step(-1)
        Keys.onDownPressed: step(1)
        Keys.onReturnPressed: enter()
        Keys.onEnterPressed: enter()
        Keys.onSpacePressed: enter()
        Keys.onMenuPressed: {
            const row = rowsView.itemAtIndex(reached) as ContactRow;
            if (row && list.isPeople)
                menu.createObject(view, { subject: row.subject }).openUnder(row);
        }

        contentItem: ListView {
            id: rowsView

            readonly property string shown: view.directory.tab + view.directory.search

            // Each list is seen from its top, and what a search finds.
            onShownChanged: Qt.callLater(positionViewAtBeginning)
            model: list.rows
            clip: true
            reuseItems: true
            keyNavigationEnabled: false
            currentIndex: -1
            boundsBehavior: Flickable.StopAtBounds
            Accessible.role: Accessible.List
            Accessible.name: people.Accessible.name

            T.ScrollBar.vertical: ScrollBar {}

            delegate: ContactRow {
                required property int index
                required property string id

                width: rowsView.width
                chats: view.chats
                term: list.query
                selected: index === list.selectedRow
                reached: index === people.reached
                presenceID: list.isPeople ? id : ""
                onClicked: list.choose(index)
                onMenuWanted: {
                    if (list.isPeople)
                        menu.createObject(view, { subject: subject }).popup();
                }
            }

            footer: Item {
                width: rowsView.width
                height: page.visible ? page.height + 16 : 0

                Button {
                    id: page

                    x: 10
                    y: 8
                    width: parent.width - 2 * x
                    visible: view.directory.more
                    enabled: !view.directory.loading
                    text: qsTr("Load more")
                    onClicked: list.loadMore()
                }
            }
        }
    }

    Spinner {
        anchors.centerIn: people
        visible: list.starting
    }

    Label {
        anchors.centerIn: people
        color: Theme.secondary
        text: list.emptyTitle
    }
}
