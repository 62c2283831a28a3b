import QtQuick
import Vyn

/// An entry in the credit history. If the credits were spent in a chat, a click opens it.
Clickable {
    id: row

    required property string entry
    required property string title
    required property string time
    /// The name of the chat, or empty.
    required property string chat
    required property string amount

    width: parent ? parent.width : implicitWidth
    implicitHeight: texts.height + 24
    hoverEnabled: enabled
    enabled: chat !== ""
    opacity: 1
    text: title + ", " + amount
    Accessible.description: time + " " + chat

    contentItem: Item {
        Column {
            id: texts

            anchors.left: parent.left
            anchors.right: figures.left
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.space4

            Label {
                width: parent.width
                font.weight: Font.Medium
                elide: Text.ElideRight
                text: row.title
                Accessible.ignored: true
            }

            Row {
                spacing: Theme.space6

                Label {
                    id: moment

                    style: Label.Caption
                    color: Theme.secondary
                    text: row.time
                    Accessible.ignored: true
                }

                Label {
                    width: Math.min(implicitWidth, texts.width - moment.width - 23)
                    visible: text !== ""
                    style: Label.Caption
                    color: Theme.secondary
                    elide: Text.ElideRight
                    text: row.chat
                    Accessible.ignored: true
                }

                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: row.chat !== ""
                    size: 11
                    name: "chevron.right"
                    mirrored: row.mirrored
                    color: Theme.secondary
                }
            }
        }

        FixedWidthNumber {
            id: figures

            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Body
            text: row.amount
            Accessible.ignored: true
        }
    }

    FocusRing {
        around: 6
        visible: row.visualFocus
    }
}
