import QtQuick
import Vyn

/// The latest notices, below a link to the contact requests.
RowList {
    id: list

    required property ChatStore store
    required property ContactsStore directory
    required property NotificationInbox inbox

    /// Emitted before the main window shows something else.
    signal leaving
    signal requestsWanted
    signal approvalsWanted
    signal sourceWanted(noticeSource source)

    // The row for contact requests, once the header has been created.
    lead: (rows.headerItem as Column)?.children[0] ?? null
    model: notices.rows
    Accessible.name: qsTr("Recent")

    RecentNoticesModel {
        id: notices

        store: list.store
        onLeaving: list.leaving()
        onApprovalsWanted: list.approvalsWanted()
        onSourceWanted: source => list.sourceWanted(source)
    }

    header: Column {
        width: ListView.view.width

        Clickable {
            id: requests

            width: parent.width
            implicitHeight: 46
            visible: list.directory.requestCount > 0
            text: qsTr("Contact requests")
            Accessible.description: list.directory.requestCount
            onClicked: list.requestsWanted()
            Keys.onTabPressed: event => {
                event.accepted = list.count > 0;
                if (event.accepted)
                    list.forceActiveFocus(Qt.TabFocusReason);
            }

            background: Rectangle {
                radius: Theme.chatRowRadius
                color: requests.hovered ? Theme.rowHover : "transparent"

                FocusRing {
                    anchors.margins: 0
                    around: parent.radius - 3
                    visible: requests.visualFocus
                }
            }

            contentItem: Item {
                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    x: 14
                    size: 18
                    name: "person.badge.plus"
                }

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    x: 47
                    text: requests.text
                    Accessible.ignored: true
                }

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    anchors.right: chevron.left
                    anchors.rightMargin: Theme.space8
                    color: Theme.secondary
                    text: list.directory.requestCount.toLocaleString(Qt.locale(), "f", 0)
                    Accessible.ignored: true
                }

                Icon {
                    id: chevron

                    anchors.verticalCenter: parent.verticalCenter
                    anchors.right: parent.right
                    anchors.rightMargin: 7
                    name: "chevron.right"
                    color: Theme.tertiary
                }
            }
        }

        Item {
            width: parent.width
            height: 1 + Theme.space4
            visible: requests.visible

            Separator {
                x: 9
                width: parent.width - 2 * x
            }
        }

        FailureRow {
            message: list.inbox.error
            onRetried: list.inbox.startAgain()
        }
    }

    delegate: NoticeRow {
        required property string id

        expanded: id === notices.expanded
        onHeightChanged: expanded && Qt.callLater(list.reveal, index)
        onClicked: notices.open(index)
    }

    footer: ListFooter {
        loading: list.inbox.loading || list.inbox.updating
        more: list.inbox.more
        emptyTitle: list.count === 0 && list.inbox.error === "" && list.directory.requestCount === 0 ? qsTr("No notifications") : ""
        onMoreWanted: byKeyboard => {
            if (byKeyboard)
                list.takeOver();
            list.inbox.loadOlder();
        }
    }
}
