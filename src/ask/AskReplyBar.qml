import QtQuick
import Vyn

/// Offers to use an agent's answer in the chat for which it is meant.
Rectangle {
    id: bar

    required property Conversation conversation

    height: 46
    radius: Theme.menuRadius
    color: Theme.codeFill
    visible: offer.name !== ""
    enabled: !offer.inserting

    AskReplyBarModel {
        id: offer

        conversation: bar.conversation
        onConfirmationWanted: question.make(bar).open()
    }

    Clickable {
        id: main

        x: Theme.space10
        width: choices.x - x - Theme.space8
        height: parent.height
        opacity: down ? Theme.pressedOpacity : 1
        text: qsTr("Use reply in %1").arg(offer.name)
        actsOn: offer.reply
        Accessible.description: offer.text
        onClicked: offer.use(false)

        contentItem: Item {
            Icon {
                id: sign

                y: 8
                size: 15
                name: "arrowshape.turn.up.left"
            }

            Label {
                anchors.left: sign.right
                anchors.leftMargin: Theme.space6
                anchors.right: parent.right
                y: 7
                style: Label.Callout
                font.weight: Font.Medium
                elide: Text.ElideRight
                text: main.text
                Accessible.ignored: true
            }

            Label {
                y: 26
                width: parent.width
                style: Label.Caption
                color: Theme.secondary
                elide: Text.ElideRight
                maximumLineCount: 1
                text: offer.text
                Accessible.ignored: true
            }
        }

        FocusRing {
            around: Theme.menuRadius
            visible: main.visualFocus
        }
    }

    Clickable {
        id: choices

        anchors.right: dismiss.left
        anchors.verticalCenter: parent.verticalCenter
        width: visible ? count.implicitWidth + 18 : 0
        height: 30
        visible: offer.replies.length > 1
        text: qsTr("Choose a reply")
        Accessible.description: count.text
        onClicked: menu.make(choices).openUnder(choices)

        contentItem: Item {
            FixedWidthNumber {
                id: count

                anchors.verticalCenter: parent.verticalCenter
                text: offer.replies.length
            }

            Icon {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                size: 12
                name: "chevron.up.chevron.down"
                color: Theme.secondary
            }
        }

        FocusRing {
            around: 6
            visible: choices.visualFocus
        }
    }

    RoundButton {
        id: dismiss

        anchors.right: parent.right
        anchors.rightMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        size: 30
        glass: false
        icon.width: 16
        icon.name: "xmark.circle.fill"
        icon.color: Theme.secondary
        text: qsTr("Dismiss")
        actsOn: offer.reply
        onClicked: offer.dismiss()
    }

    PopupFactory {
        id: menu

        Menu {
            id: list

            Repeater {
                model: bar.visible ? offer.replies : []

                MenuItem {
                    required property int index
                    required property var modelData

                    text: modelData.title + ": " + modelData.text
                    checked: index === offer.index
                    onTriggered: offer.choose(index)
                }
            }
        }
    }

    PopupFactory {
        id: question

        Confirmation {
            title: qsTr("Add to the draft in %1?").arg(offer.name)
            action: qsTr("Add to draft")
            onAccepted: offer.use(true)
        }
    }
}
