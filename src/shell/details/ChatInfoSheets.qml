import QtQuick
import Vyn

/// The confirmations and sheets that the chat info opens.
Item {
    id: sheets

    required property Conversation conversation
    required property ChatInfoModel model

    function confirmBlock() {
        blocking.createObject(sheets, { person: model.person, blocked: model.blocked }).open();
    }

    function confirmChange(change: groupMemberChange) {
        changing.createObject(sheets, { change: change }).open();
    }

    function confirmExit() {
        exiting.createObject(sheets, { disbands: model.owns }).open();
    }

    function editGroup() {
        editing.make(sheets).open();
    }

    function addPeople() {
        adding.make(sheets).open();
    }

    function shareGroup() {
        sharing.make(sheets).open();
    }

    function showPermissions() {
        permissions.make(sheets).open();
    }

    function reportChat() {
        reporting.make(sheets, { report: model.report }).open();
    }

    function giveFeedback() {
        feedback.make(sheets).open();
    }

    function showVyn() {
        vyn.createObject(sheets).begin();
    }

    function showLocation() {
        location.createObject(sheets).begin();
    }

    component Question: Confirmation {
        destructive: true
        onClosed: destroy()
    }

    Connections {
        target: sheets.model

        function onClearPrepared() {
            clearing.createObject(sheets).open();
        }
    }

    Component {
        id: vyn

        LazySheet {
            view: "VynInfoPanel"
            values: ({ store: sheets.model.store, conversation: sheets.conversation })
        }
    }

    Component {
        id: location

        LazySheet {
            view: "LiveLocationSheet"
            values: ({ conversation: sheets.conversation, user: sheets.model.person, name: sheets.model.name })
        }
    }

    Component {
        id: blocking

        Question {
            required property string person
            required property bool blocked

            title: (blocked ? qsTr("Unblock %1?") : qsTr("Block %1?")).arg(sheets.model.name)
            action: blocked ? qsTr("Unblock") : qsTr("Block")
            destructive: !blocked
            onAccepted: sheets.model.block(person, !blocked)
        }
    }

    Component {
        id: clearing

        Question {
            title: qsTr("Clear your history with %1?").arg(sheets.model.name)
            text: qsTr("This removes existing messages from your history on all devices. Other members keep their copies. You can’t undo this.")
            action: qsTr("Clear History")
            onAccepted: sheets.model.clear()
        }
    }

    Component {
        id: changing

        Question {
            required property groupMemberChange change

            title: change.question
            text: change.explanation
            action: change.confirmation
            destructive: change.destructive
            onAccepted: sheets.model.manage(change)
        }
    }

    Component {
        id: exiting

        Question {
            required property bool disbands

            title: disbands ? qsTr("Disband this group?") : qsTr("Leave this group?")
            text: disbands ? qsTr("This permanently deletes the group and its messages for everyone.") : qsTr("You will stop receiving messages from this group.")
            action: disbands ? qsTr("Disband group") : qsTr("Leave group")
            onAccepted: sheets.model.exit(disbands)
        }
    }

    PopupFactory {
        id: editing

        EditGroup {
            conversation: sheets.conversation
        }
    }

    PopupFactory {
        id: adding

        ChatPeople {
            store: sheets.model.store
            existing: sheets.conversation
            onFinished: sheets.model.done()
        }
    }

    PopupFactory {
        id: sharing

        InviteWindow {
            store: sheets.model.store
            conversation: sheets.conversation
        }
    }

    PopupFactory {
        id: permissions

        GroupPermissions {
            conversation: sheets.conversation
        }
    }

    PopupFactory {
        id: reporting

        ReportChat {
            conversation: sheets.conversation
        }
    }

    PopupFactory {
        id: feedback

        ChatFeedbackSheet {
            conversation: sheets.conversation
        }
    }
}
