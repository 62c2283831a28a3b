import QtQuick
import Vyn

/// An emoji, and how many people reacted with it.
Clickable {
    id: chip

    required property string emoji
    required property int count
    required property bool own
    /// The names of these people.
    required property string names

    width: implicitWidth
    height: implicitHeight
    implicitWidth: Math.ceil(label.implicitWidth) + 16
    implicitHeight: 24
    opacity: down ? Theme.pressedOpacity : 1
    actsOn: emoji
    text: own ? qsTr("Remove your %1").arg(emoji) : qsTr("React with %1").arg(emoji)
    Accessible.description: names
    Tooltip.text: names

    background: Rectangle {
        radius: height / 2
        color: chip.own ? Theme.reactionOwn : Theme.reactionOther

        FocusRing {
            around: parent.radius
            visible: chip.visualFocus
        }
    }

    contentItem: Item {
        EmojiCount {
            id: label

            anchors.centerIn: parent
            emojiSize: 13
            style: Label.Callout
            weight: Font.DemiBold
            emoji: chip.emoji
            count: chip.count
            color: chip.own ? Theme.accent : Theme.secondary
        }
    }
}
