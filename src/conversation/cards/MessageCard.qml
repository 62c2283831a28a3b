import QtQuick
import Vyn

/// A tile in a chat that leads somewhere, with the sign of what lies there.
Clickable {
    id: card

    required property string title
    required property string symbol
    required property color tint

    implicitWidth: 310
    implicitHeight: 80
    text: title
    opacity: down ? Theme.pressedOpacity : 1

    background: Rectangle {
        radius: Theme.fileCardRadius
        color: Theme.card

        FocusRing {
            around: parent.radius
            visible: card.visualFocus
        }
    }

    contentItem: Item {
        // Round at the card's own corners only.
        Item {
            width: 80
            height: parent.height
            clip: true

            Rectangle {
                width: parent.width + radius
                height: parent.height
                radius: Theme.fileCardRadius
                color: Qt.rgba(card.tint.r, card.tint.g, card.tint.b, 0.15)
            }

            Icon {
                anchors.centerIn: parent
                size: 30
                name: card.symbol
                color: card.tint
            }
        }

        Label {
            x: 92
            width: parent.width - x - Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Headline
            maximumLineCount: 2
            elide: Text.ElideRight
            wrapMode: Text.Wrap
            text: card.title
            Accessible.ignored: true
        }

        Rectangle {
            anchors.fill: parent
            radius: Theme.fileCardRadius
            color: "transparent"
            border.width: 1
            border.color: Theme.separator
        }
    }
}
