import QtQuick
import Vyn

/// Shows why the draft couldn't be sent or a file couldn't be added.
Item {
    id: row

    required property string text

    signal dismissed

    height: Math.max(30, label.height)
    visible: text !== ""

    Icon {
        id: sign

        x: 5
        anchors.verticalCenter: parent.verticalCenter
        name: "exclamationmark.circle"
        color: Theme.orange
    }

    OutcomeText {
        id: label

        anchors.left: sign.right
        anchors.leftMargin: Theme.space8
        anchors.right: dismiss.left
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Callout
        text: row.text
    }

    RoundButton {
        id: dismiss

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        glass: false
        size: 30
        icon.width: 14
        icon.name: "xmark"
        icon.color: Theme.secondary
        text: qsTr("Dismiss")
        onClicked: row.dismissed()
    }
}
