import QtQuick
import QtQuick.Templates as T
import Vyn

/// Forwards messages to the chats that the person chooses.
Sheet {
    id: sheet

    required property ChatStore store
    required property Conversation conversation
    required property MessageSelection selection
    /// The ids of the messages.
    required property var messages
    readonly property ForwardSheetModel forwarding: ForwardSheetModel {
        conversation: sheet.conversation
        messages: sheet.messages
        targets: form.selected
        onForwarded: {
            sheet.selection.end();
            sheet.close();
        }
    }

    implicitWidth: 410
    implicitHeight: 475
    padding: 0
    topPadding: 0
    onAboutToHide: forwarding.dismissError()
    closePolicy: forwarding.sending.running ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: form.mainButton

    contentItem: FocusScope {
        focus: true

        ForwardForm {
            id: form

            anchors.fill: parent
            focus: true
            enabled: !sheet.forwarding.sending.running
            // After a failure, Return sends the rest again.
            onEnabledChanged: enabled && !sheet.leaving && forceActiveFocus()
            store: sheet.store
            multiple: true
            combined: sheet.forwarding.combined
            sent: sheet.forwarding.sent
            error: sheet.forwarding.error
            onAccepted: sheet.forwarding.forward()
            onCancelled: sheet.close()

            Label {
                visible: sheet.forwarding.count > 0
                style: Label.Title2
                text: sheet.forwarding.count > 1 ? qsTr("Forward %1 messages").arg(sheet.forwarding.count) : qsTr("Forward message")
                Accessible.role: Accessible.Heading
            }

            QuoteLabel {
                width: parent.width
                visible: sheet.forwarding.count === 1
                conversation: sheet.conversation
                messageId: visible ? sheet.messages[0] : ""
            }

            SegmentedControl {
                width: parent.width
                visible: sheet.forwarding.combinable
                enabled: !sheet.forwarding.locked
                titles: [qsTr("One by One"), qsTr("Combine")]
                currentIndex: sheet.forwarding.together ? 1 : 0
                Accessible.name: qsTr("Forward")
                onActivated: index => sheet.forwarding.together = index === 1
            }

            Label {
                visible: sheet.forwarding.count > 1 && !sheet.forwarding.combinable
                color: Theme.secondary
                text: qsTr("One by One")
            }

            Label {
                width: parent.width
                visible: text !== ""
                style: Label.Caption
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: sheet.forwarding.note
            }
        }

        Spinner {
            anchors.centerIn: parent
            visible: sheet.forwarding.sending.running
        }
    }
}
