import QtQuick
import Vyn

/// A sheet with the search field for a chat, the results, and a calendar.
Sheet {
    id: sheet

    required property HistorySearchModel search

    /// Emitted to show this message in the chat.
    signal found(string message)

    implicitWidth: 460
    height: parent ? Math.min(440, parent.height - 64) : 440
    padding: 16
    topPadding: 16
    spokenTitle.name: qsTr("Search in chat")
    onOpened: {
        field.forceActiveFocus(Qt.TabFocusReason);
        field.selectAll();
    }

    contentItem: FocusScope {
        Row {
            id: tools

            width: parent.width
            spacing: Theme.space12

            SearchField {
                id: field

                width: parent.width - filter.width - days.width - done.width - 3 * parent.spacing
                focus: true
                scope: qsTr("Search messages")
                value: sheet.search.query.text
                onEdited: value => sheet.search.query.setText(value)
                Keys.onDownPressed: hits.enter()
                Keys.onReturnPressed: hits.openFirst()
                Keys.onEnterPressed: hits.openFirst()
            }

            MessageFilterButton {
                id: filter

                anchors.verticalCenter: parent.verticalCenter
                store: sheet.search.store
                conversation: sheet.search.conversation
                search: sheet.search.query
            }

            RoundButton {
                id: days

                anchors.verticalCenter: parent.verticalCenter
                size: 28
                glass: false
                enabled: sheet.search.hasDays
                text: qsTr("Search by date")
                icon.name: "calendar"
                icon.width: 21
                icon.color: Theme.secondary
                isOpen: calendar.active
                onClicked: {
                    calendar.active = true;
                    calendar.item.openAt(days);
                }
            }

            Button {
                id: done

                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Done")
                onClicked: sheet.close()
            }
        }

        SegmentedControl {
            id: kinds

            anchors.top: tools.bottom
            anchors.topMargin: Theme.space10
            width: parent.width
            titles: sheet.search.query.kinds
            currentIndex: sheet.search.query.kind
            Accessible.name: qsTr("Message type")
            onActivated: index => sheet.search.query.setKind(index)
        }

        SearchHits {
            id: hits

            // The backgrounds of the rows are wider than their texts.
            x: -sheet.leftPadding
            anchors.top: kinds.bottom
            anchors.topMargin: Theme.space10
            anchors.bottom: parent.bottom
            width: parent.width + sheet.leftPadding + sheet.rightPadding
            search: sheet.search.query
            store: sheet.search.store
            conversation: sheet.search.conversation
            onOpened: message => sheet.found(message)
            onFocusSearchWanted: field.forceActiveFocus(Qt.TabFocusReason)
        }

        // The window's own shortcuts are disabled while the sheet is open.
        Shortcut {
            sequence: "Ctrl+["
            enabled: !sheet.search.ownWindow && sheet.search.store.visits.canGoBack
            onActivated: sheet.search.goBack()
        }

        Shortcut {
            sequence: "Ctrl+]"
            enabled: !sheet.search.ownWindow && sheet.search.store.visits.canGoForward
            onActivated: sheet.search.goForward()
        }

        Loader {
            id: calendar

            active: false

            sourceComponent: Popover {
                padding: 16
                onOpened: month.reach()
                onClosed: calendar.active = false

                HistoryCalendar {
                    id: month

                    conversation: sheet.search.conversation
                    onFound: message => {
                        calendar.item.close();
                        sheet.found(message);
                    }
                }
            }
        }
    }
}
