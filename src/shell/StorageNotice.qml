import QtQuick
import Vyn

/// Shown below the chats if drafts and unsent messages can't be saved, or have been lost.
Rectangle {
    implicitHeight: words.implicitHeight + 2 * Theme.space10
    visible: trouble.words !== ""
    radius: Theme.fieldRadius
    color: Theme.card
    border.width: 1
    border.color: Theme.separator

    StorageProblem {
        id: trouble
    }

    Icon {
        id: sign

        x: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        name: "exclamationmark.triangle"
        size: 18
        color: Theme.orange
    }

    OutcomeText {
        id: words

        anchors.left: sign.right
        anchors.leftMargin: Theme.space8
        anchors.right: dismissal.visible ? dismissal.left : parent.right
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Footnote
        text: trouble.words
    }

    RoundButton {
        id: dismissal

        anchors.right: parent.right
        anchors.rightMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        visible: trouble.dismissible
        glass: false
        size: 24
        icon.name: "xmark"
        icon.width: 12
        text: qsTr("Dismiss")
        onClicked: trouble.dismiss()
    }
}
