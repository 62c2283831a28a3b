import QtQuick
import Vyn

/// The panel behind the bell, with notices, approvals, mentions and reminders.
Popover {
    id: panel

    required property ChatStore store
    required property ContactsStore directory
    required property NotificationInbox inbox
    property int tab: 0
    /// The person or post whose page covers the lists.
    property noticeSource source

    /// Emitted after a chat was opened in the main window.
    signal chatOpened
    /// Emitted to show the contact requests.
    signal requestsWanted

    contentWidth: 398 - 2 * padding
    contentHeight: 450 - 2 * padding
    // Keeps the pages from covering the border.
    padding: 1

    contentItem: DetailPush {
        id: pages

        surface: Theme.popover
        radius: Theme.popoverRadius - 1

        FocusScope {
            x: 13
            y: 13
            width: parent.width - 2 * x
            height: parent.height - 2 * y
            focus: true

            Label {
                x: Theme.space4
                height: 24
                verticalAlignment: Text.AlignVCenter
                style: Label.Title3
                text: qsTr("Notifications")
                Accessible.role: Accessible.Heading
            }

            NotificationActions {
                anchors.right: parent.right
                y: -2
                visible: panel.tab === 0
                inbox: panel.inbox
            }

            SegmentedControl {
                id: tabs

                y: 34
                width: parent.width
                focus: true
                titles: [qsTr("Recent"), qsTr("Approvals"), qsTr("Mentions"), qsTr("Reminders")]
                currentIndex: panel.tab
                Accessible.name: qsTr("Notifications")
                onActivated: index => panel.tab = index
                Keys.onDownPressed: list.nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason)
            }

            Loader {
                id: list

                anchors.top: tabs.bottom
                anchors.topMargin: Theme.space10
                anchors.bottom: parent.bottom
                // Extends the list to the edge of the panel, so that rows aren't cut off above it.
                anchors.bottomMargin: -parent.y
                width: parent.width
                sourceComponent: [recent, approvals, mentions, reminders][panel.tab]
            }
        }
    }

    Component {
        id: page

        Item {
            NoticeSourceView {
                x: 13
                y: 13
                width: parent.width - 2 * x
                height: parent.height - y
                focus: true
                source: panel.source
                store: panel.store
                onBack: pages.page = null
                onMessaged: {
                    panel.chatOpened();
                    panel.close();
                }
            }
        }
    }

    Component {
        id: recent

        RecentNotices {
            store: panel.store
            directory: panel.directory
            inbox: panel.inbox
            onLeaving: panel.close()
            onApprovalsWanted: panel.tab = 1
            onSourceWanted: source => {
                panel.source = source;
                pages.page = page;
            }
            onRequestsWanted: {
                panel.requestsWanted();
                panel.close();
            }
        }
    }

    Component {
        id: approvals

        WaitingApprovals {
            store: panel.store
            onLeaving: panel.close()
        }
    }

    Component {
        id: mentions

        WaitingMentions {
            store: panel.store
            onOpened: {
                panel.chatOpened();
                panel.close();
            }
        }
    }

    Component {
        id: reminders

        PageColumn {
            inset: 0
            topPadding: 0
            bottomPadding: Theme.space14

            ReminderList {
                store: panel.store
                flat: true
                emptyInset: 80
                onOpened: panel.close()
            }
        }
    }
}
