import QtQuick
import Vyn

/// Shows how many people were invited because they couldn't be added directly. It takes no space if there are
/// none.
Item {
    id: notice

    required property Conversation conversation

    visible: sent.count > 0
    height: visible ? 40 : 0

    SentInvitationsModel {
        id: sent

        conversation: notice.conversation
    }

    Row {
        anchors.centerIn: parent
        spacing: Theme.space10

        Label {
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Callout
            text: sent.count === 1 ? qsTr("Invitation sent to 1 contact") : qsTr("Invitations sent to %1 contacts").arg(sent.count)
        }

        LinkButton {
            anchors.verticalCenter: parent.verticalCenter
            text: qsTr("Dismiss")
            onClicked: sent.dismiss()
        }
    }
}
