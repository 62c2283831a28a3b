import QtQuick
import QtQuick.Templates as T
import Vyn

/// Forwards saved messages to a chat that the person chooses.
Sheet {
    id: sheet

    required property ChatStore store
    required property SavesListModel list
    readonly property SavedForwardModel forwarding: SavedForwardModel {
        store: sheet.store
        list: sheet.list
        targets: form.selected
        onForwarded: sheet.close()
    }

    implicitWidth: 395
    implicitHeight: 450
    padding: 0
    topPadding: 0
    closePolicy: forwarding.sending.running ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: form.mainButton

    contentItem: FocusScope {
        focus: true

        ForwardForm {
            id: form

            anchors.fill: parent
            focus: true
            enabled: !sheet.forwarding.sending.running
            onEnabledChanged: enabled && !sheet.leaving && forceActiveFocus()
            store: sheet.store
            error: sheet.forwarding.sending.error
            onAccepted: sheet.forwarding.forward()
            onCancelled: sheet.close()

            Label {
                style: Label.Title2
                text: qsTr("Forward from Saves")
                Accessible.role: Accessible.Heading
            }

            Label {
                width: parent.width
                visible: sheet.forwarding.incomplete
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: qsTr("Unavailable attachments won’t be forwarded.")
            }
        }
    }
}
