import QtQuick
import Vyn

/// The message that the draft replies to.
Rectangle {
    id: row

    required property Conversation conversation
    /// The id of the message, or empty.
    required property string messageId

    signal removed

    height: 44
    radius: Theme.popoverRadius
    color: Theme.codeFill
    visible: messageId !== ""

    QuoteLabel {
        x: 10
        width: parent.width - x - 44
        anchors.verticalCenter: parent.verticalCenter
        conversation: row.conversation
        messageId: row.messageId
    }

    RoundButton {
        anchors.right: parent.right
        anchors.rightMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        glass: false
        size: 30
        icon.width: 16
        icon.name: "xmark.circle.fill"
        icon.color: Theme.secondary
        text: qsTr("Remove quote")
        onClicked: row.removed()
    }
}
