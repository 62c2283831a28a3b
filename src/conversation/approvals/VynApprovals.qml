import QtQuick
import Vyn

/// The approvals of an agent, as a page of the chat info.
PageColumn {
    id: page

    required property ChatStore store
    /// The id of the agent's account.
    required property string agent

    /// Emitted before the chat opens to show an approval.
    signal jumped

    spacing: Theme.space12

    SegmentedControl {
        id: side

        width: parent.width
        titles: [qsTr("Pending"), qsTr("History")]
        Accessible.name: qsTr("Approvals")
        onActivated: index => currentIndex = index
    }

    // Create the list again when the other tab is selected.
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
