import QtQuick
import Vyn

/// The card of a live location.
Clickable {
    id: card

    required property MessageContent content
    required property string share
    required property string user
    required property string name

    width: texts.x + texts.width + Theme.space12
    height: texts.height + 2 * Theme.space8
    enabled: !content.conversation.accessDenied
    text: qsTr("Live Location")
    Accessible.description: qsTr("Started sharing")
    onClicked: content.wanted("LiveLocationSheet", { share: share, user: user, name: name })

    background: Rectangle {
        radius: Theme.bubbleRadius
        color: card.content.theme.received

        FocusRing {
            around: parent.radius
            visible: card.visualFocus
        }
    }

    contentItem: Item {
        Icon {
            x: Theme.space12 + 4
            anchors.verticalCenter: parent.verticalCenter
            size: 20
            name: "location.fill"
            color: Theme.accent
        }

        Column {
            id: texts

            x: Theme.space12 + 28 + Theme.space10
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.space2

            Label {
                style: Label.Headline
                text: card.text
                Accessible.ignored: true
            }

            Label {
                style: Label.Callout
                color: Theme.secondary
                text: qsTr("Started sharing")
                Accessible.ignored: true
            }
        }
    }
}
