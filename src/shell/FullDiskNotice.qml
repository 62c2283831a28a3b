import QtQuick
import Vyn

/// Stands below the chats while the disk is full: what is written then is lost with the program.
Rectangle {
    implicitHeight: words.implicitHeight + 2 * Theme.space10
    visible: disk.lasts
    radius: Theme.fieldRadius
    color: Theme.card
    border.width: 1
    border.color: Theme.separator
    Accessible.role: Accessible.AlertMessage
    Accessible.name: words.text

    FullDisk {
        id: disk
    }

    Icon {
        id: sign

        x: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        name: "exclamationmark.triangle"
        size: 18
        color: Theme.orange
    }

    Label {
        id: words

        anchors.left: sign.right
        anchors.leftMargin: Theme.space8
        anchors.right: parent.right
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Footnote
        wrapMode: Text.Wrap
        text: qsTr("Your disk is full. What you write now is kept only until Vyn OS ends.")
        Accessible.ignored: true
    }
}
