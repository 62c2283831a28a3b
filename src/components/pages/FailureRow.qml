import QtQuick
import Vyn

/// Shows why something couldn't be loaded, and offers to try again. Hidden if the message is empty.
Item {
    id: row

    required property string message
    property alias action: retry.text

    signal retried

    visible: message !== ""
    implicitHeight: text.height + 20
    width: parent ? parent.width : implicitWidth

    Icon {
        id: sign

        anchors.left: parent.left
        anchors.leftMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        name: "exclamationmark.circle"
        color: Theme.orange
    }

    OutcomeText {
        id: text

        anchors.left: sign.right
        anchors.leftMargin: Theme.space8
        anchors.right: retry.left
        anchors.rightMargin: Theme.space8
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Callout
        text: row.message
    }

    LinkButton {
        id: retry

        anchors.right: parent.right
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        text: qsTr("Retry")
        Accessible.description: row.message
        onClicked: row.retried()
    }
}
