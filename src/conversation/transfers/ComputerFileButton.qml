import QtQuick
import Vyn

/// A file on an agent's computer that a message mentions. The user can copy its path, or request the file
/// from the agent.
Item {
    id: row

    required property string path
    required property string label
    required property string messageId
    property Conversation conversation: null
    property color ink: Theme.ink
    /// The maximum width.
    property real widest: 300

    width: Math.min(implicitWidth, widest)
    implicitWidth: name.x + Math.ceil(name.implicitWidth) + controls.width + Theme.space8
    implicitHeight: 28
    height: implicitHeight

    ComputerFileModel {
        id: file

        conversation: row.conversation
        messageId: row.messageId
        path: row.path
    }

    Icon {
        id: sign

        anchors.verticalCenter: parent.verticalCenter
        name: "doc"
        color: row.ink
    }

    Label {
        id: name

        x: sign.width + Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        width: controls.x - x - Theme.space8
        color: row.ink
        elide: Text.ElideMiddle
        text: row.label || row.path
        Tooltip.text: row.path
    }

    Row {
        id: controls

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space8

        RoundButton {
            anchors.verticalCenter: parent.verticalCenter
            size: 24
            glass: false
            text: qsTr("Copy Path")
            icon.name: "doc.on.doc"
            icon.width: 16
            icon.color: row.ink
            onClicked: Clipboard.copy(row.path)
        }

        Button {
            implicitHeight: 26
            visible: text !== ""
            enabled: file.canAsk
            text: file.title
            onClicked: file.requestFile()
        }
    }
}
