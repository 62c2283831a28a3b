import QtQuick
import Vyn

/// The line above the first unread message.
Item {
    id: marker

    required property TranscriptRow row
    required property ChatTheme theme

    implicitHeight: text.implicitHeight + 24
    Accessible.role: Accessible.StaticText
    Accessible.name: text.text

    Separator {
        anchors.left: parent.left
        anchors.right: text.left
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: text.verticalCenter
    }

    ChatCaption {
        id: text

        anchors.horizontalCenter: parent.horizontalCenter
        y: 12
        theme: marker.theme
        text: qsTr("New messages")
        Accessible.ignored: true
    }

    Separator {
        anchors.left: text.right
        anchors.leftMargin: Theme.space10
        anchors.right: parent.right
        anchors.verticalCenter: text.verticalCenter
    }
}
