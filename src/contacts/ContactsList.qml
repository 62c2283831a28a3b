import QtQuick
import Vyn

/// The list in the sidebar that shows contacts, requests, blocked people, or the search for new contacts.
FocusScope {
    id: view

    required property ContactsStore directory
    required property ChatStore chats

    /// Emitted to show the user's own agents.
    signal vynsWanted
    /// Emitted to open the chat with a person.
    signal messageWanted(profileSubject subject)
    /// Emitted when the user selects a row.
    signal chosen
    /// Emitted to move the focus to the search field.
    signal searchWanted
    /// Emitted to reload everything in the sidebar.
    signal refreshing
    /// Emitted to move the focus to the open page.
    signal entered

    /// Moves the focus to the rows.
    function enter() {
        people.enter();
    }

    ContactsListViewModel {
        id: list

        directory: view.directory
        onChosen: view.chosen()
        onSearching: view.searchWanted()
    }

    PopupFactory {
        id: menu

        Menu {
            id: about

            required property profileSubject subject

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

        ContactsLinkRow {
            height: 44
            visible: list.offersVyns
            text: qsTr("My Vyns")
            icon.name: "person.2"
            next: true
            onClicked: view.vynsWanted()
        }

        ContactsLinkRow {
            visible: count > 0
            text: qsTr("Requests")
            icon.name: "tray"
            count: list.waitingRequests
            onClicked: list.showRequests()
        }

        ContactsLinkRow {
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

    RowList {
        id: people

        readonly property string shown: view.directory.tab + view.directory.search

        anchors.top: ways.bottom
        anchors.topMargin: Theme.space8
        anchors.bottom: parent.bottom
        width: parent.width
        focus: true
        // Scroll to the top when another list or search text is shown.
        onShownChanged: Qt.callLater(rows.positionViewAtBeginning)
        Accessible.name: view.directory.directories[view.directory.tab].title
        spacing: 0
        rows.reuseItems: true
        model: list.rows
        selected: list.selectedRow
        onMoved: row => list.choose(row)
        onEntered: view.entered()

        delegate: ContactRow {
            required property string id

            chats: view.chats
            term: list.query
            selected: index === list.selectedRow
            presenceID: list.isPeople ? id : ""
            onClicked: list.choose(index)
            onMenuWanted: control => {
                if (list.isPeople)
                    menu.make(view, { subject: subject }).openAt(control);
            }
        }

        footer: MoreRows {
            text: view.directory.more ? qsTr("Load more") : ""
            enabled: !view.directory.loading
            onWanted: list.loadMore()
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
