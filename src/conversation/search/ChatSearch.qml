import QtQuick
import Vyn

/// The search results in the sidebar: an overview of chats and messages, or all messages that were found.
FocusScope {
    id: screen

    required property ChatStore chats
    readonly property ChatVisits visits: chats.visits
    readonly property QueryEditor search: visits.search
    readonly property bool listsMessages: visits.expanded || search.kind !== 0 || search.filtered

    /// Emitted to move the focus to the open chat.
    signal entered
    /// Emitted to move the focus to the search field.
    signal focusSearchWanted

    function openFirst() {
        (list.item as SearchHits).openFirst();
    }

    function enter() {
        (list.item as SearchHits).enter();
    }

    Item {
        id: header

        width: parent.width
        height: 40

        RoundButton {
            id: back

            x: 8
            anchors.verticalCenter: parent.verticalCenter
            visible: screen.listsMessages
            size: 28
            glass: false
            text: qsTr("Back to chats")
            icon.name: "chevron.left"
            icon.width: 17
            onClicked: {
                // This button disappears, so return the focus to the search field.
                if (activeFocus)
                    screen.focusSearchWanted();
                screen.visits.showOverview();
            }
        }

        Label {
            anchors.left: back.visible ? back.right : parent.left
            anchors.leftMargin: back.visible ? 2 : 16
            anchors.right: kind.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Headline
            elide: Text.ElideRight
            text: screen.listsMessages ? qsTr("Messages") : qsTr("Search results")
            Accessible.role: Accessible.Heading
        }

        PopupButton {
            id: kind

            anchors.right: filter.left
            anchors.rightMargin: 6
            anchors.verticalCenter: parent.verticalCenter
            width: 76
            text: qsTr("Message type")
            Tooltip.text: qsTr("Filter messages by type")
            titles: screen.search.kinds
            currentIndex: screen.search.kind
            onActivated: index => screen.search.setKind(index)
        }

        MessageFilterButton {
            id: filter

            anchors.right: parent.right
            anchors.rightMargin: 12
            anchors.verticalCenter: parent.verticalCenter
            store: screen.chats
            search: screen.search
        }
    }

    // The overview and the messages are separate lists, so create a new one when switching between them.
    Loader {
        id: list

        property bool messages: screen.listsMessages

        anchors.top: header.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        focus: true
        sourceComponent: messages ? all : overview
    }

    component Found: SearchHits {
        focus: true
        search: screen.search
        store: screen.chats
        onEntered: screen.entered()
        onAllWanted: screen.visits.expanded = true
        onFocusSearchWanted: screen.focusSearchWanted()
    }

    Component {
        id: overview

        Found {
            overview: true
        }
    }

    Component {
        id: all

        Found {}
    }
}
