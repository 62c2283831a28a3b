import QtQuick
import Vyn

/// The address of an agent's mailbox, and the switch that turns mail on or off.
DetailCard {
    id: card

    required property VynMail mail

    x: 18
    width: parent.width - 2 * x
    shadow: false

    Item {
        width: parent.width
        height: visible ? Math.max(46, address.height + 16) : 0
        visible: card.mail.address !== ""

        SelectableText {
            id: address

            anchors.left: parent.left
            anchors.right: copy.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            wrapMode: TextEdit.WrapAnywhere
            text: card.mail.address
        }

        VynCopyButton {
            id: copy

            anchors.right: parent.right
            anchors.rightMargin: -5
            anchors.verticalCenter: parent.verticalCenter
            value: card.mail.address
        }
    }

    Column {
        width: parent.width
        bottomPadding: card.mail.setupIssue === "" ? 0 : 12

        SettingsRow {
            title: qsTr("Mail")
            detail: qsTr("Send and receive email.")

            Switch {
                checked: card.mail.enabled
                enabled: card.mail.setupIssue === ""
                onToggled: {
                    if (checked)
                        question.make(card).open();
                    else
                        card.mail.setEnabled(true);
                }
            }
        }

        Label {
            width: parent.width
            visible: text !== ""
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: card.mail.setupIssue
        }
    }

    PopupFactory {
        id: question

        Confirmation {
            title: qsTr("Turn off Mail?")
            text: qsTr("This Vyn can’t send email and new mail will be discarded. The address and saved mail will stay.")
            action: qsTr("Turn off")
            destructive: true
            onAccepted: card.mail.setEnabled(false)
        }
    }
}
