import QtQuick
import Vyn

/// A card for a contact or a contact request of an agent.
ListRow {
    id: row

    required property string name
    required property string picture
    required property string identity
    required property string way

    implicitHeight: Math.max(56, texts.height + 20)
    text: name
    Accessible.name: name
    Accessible.description: row.way === "" ? identity : row.way + ". " + identity

    background: Surface {
        shadow: false

        FocusRing {
            around: parent.radius
            visible: row.reached
        }
    }

    contentItem: Item {
        ChatAvatar {
            id: avatar

            anchors.left: parent.left
            anchors.leftMargin: Theme.cardInset
            anchors.verticalCenter: parent.verticalCenter
            size: 32
            name: row.name
            url: row.picture
        }

        Column {
            id: texts

            anchors.left: avatar.right
            anchors.leftMargin: Theme.space10
            anchors.right: direction.left
            anchors.rightMargin: direction.visible ? Theme.space10 : 0
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.space2

            Label {
                width: parent.width
                font.weight: Font.Medium
                elide: Text.ElideRight
                text: row.name
                Accessible.ignored: true
            }

            Label {
                width: parent.width
                visible: text !== ""
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: row.identity
                Accessible.ignored: true
            }
        }

        Label {
            id: direction

            anchors.right: sign.left
            anchors.rightMargin: Theme.space10
            anchors.verticalCenter: parent.verticalCenter
            visible: text !== ""
            style: Label.Callout
            color: Theme.secondary
            text: row.way
            Accessible.ignored: true
        }

        Icon {
            id: sign

            anchors.right: parent.right
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            size: 14
            name: "chevron.right"
            mirrored: row.mirrored
            color: Theme.secondary
        }
    }
}
