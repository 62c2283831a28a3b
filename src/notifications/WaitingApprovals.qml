import QtQuick
import Vyn

/// The pending approvals for the user's agents, from all chats.
Item {
    id: tab

    required property ChatStore store

    /// Emitted before the main window shows something else.
    signal leaving

    WaitingChatsModel {
        id: waiting

        approvals: true
        store: tab.store
    }

    FailureRow {
        id: failure

        height: visible ? implicitHeight : 0
        message: waiting.error
        onRetried: waiting.retry()
    }

    ApprovalList {
        id: list

        anchors.top: failure.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        store: tab.store
        source: waiting.found
        inset: 0
        iconSize: 19
        indent: 47
        onJumped: tab.leaving()

        footer: ListFooter {
            loading: waiting.loading
            emptyTitle: list.count === 0 && waiting.error === "" ? qsTr("No approvals") : ""
        }
    }
}
