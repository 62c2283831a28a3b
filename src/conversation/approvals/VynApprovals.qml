import QtQuick
import Vyn

/// What an agent has asked its owner to allow: a page of its chat's panel.
PageColumn {
    id: page

    required property ChatStore store
    /// The agent's account.
    required property string agent

    /// The chat is about to show one of them.
    signal jumped

    spacing: Theme.space12

    SegmentedControl {
        id: side

        width: parent.width
        titles: [qsTr("Pending"), qsTr("History")]
        Accessible.name: qsTr("Approvals")
        onActivated: index => currentIndex = index
    }

    // Each side begins anew.
    Repeater {
        model: [side.currentIndex === 1]

        ApprovalRows {
            required property bool modelData

            width: parent.width
            store: page.store
            agent: page.agent
            history: modelData
            onJumped: page.jumped()
        }
    }
}
