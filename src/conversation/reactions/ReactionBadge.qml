import QtQuick
import Vyn

/// The first three reactions to a message, as discs at the corner of its bubble. A click shows all reactions,
/// and the people who reacted.
Clickable {
    id: badge

    /// Like those of `ReactionBar`.
    required property var chips
    /// The message is the user's own.
    required property bool own
    readonly property int more: chips.length - 3
    readonly property string summary: chips.map(chip => chip.emoji + " " + chip.count).join(", ")

    width: implicitWidth
    height: implicitHeight
    implicitWidth: row.implicitWidth
    implicitHeight: 30
    text: qsTr("Show reactions")
    Accessible.description: summary

    contentItem: Item {
        RecyclingRepeater {
            id: row

            horizontal: true
            spacing: 2
            alignment: 0.5
            entries: badge.chips.slice(0, 3).concat(badge.more > 0 ? [{ kind: "more", count: badge.more }] : [])
            views: ({
                    chip: chip,
                    more: others
                })
        }
    }

    FocusRing {
        around: badge.height / 2
        visible: badge.visualFocus
    }

    Component {
        id: chip

        Item {
            id: disc

            required property string emoji
            required property int count
            required property bool own
            required property string names
            readonly property color fill: own ? Theme.accentFill : Theme.agentBadge

            width: Math.max(30, count > 1 ? pair.implicitWidth + 12 : 0)
            height: 30

            // A single reaction gets a small dot, like a thought bubble.
            Dot {
                x: badge.own ? 0 : parent.width - width
                y: parent.height - height
                width: 8
                height: 8
                visible: badge.chips.length === 1
                color: disc.fill

                Dot {
                    x: badge.own ? -4 : 8
                    y: 9
                    width: 4
                    height: 4
                    color: disc.fill
                }
            }

            Rectangle {
                anchors.fill: parent
                radius: 15
                color: disc.fill
                border.width: 1
                border.color: Theme.content
            }

            EmojiCount {
                id: pair

                anchors.centerIn: parent
                emojiSize: 17
                style: Label.Caption
                weight: Font.Bold
                color: disc.own ? Theme.accentText : Theme.ink
                emoji: disc.emoji
                count: disc.count > 1 ? disc.count : 0
            }
        }
    }

    Component {
        id: others

        Rectangle {
            required property int count

            width: Math.ceil(rest.implicitWidth) + 8
            height: 22
            radius: 11
            color: Theme.quaternary

            Label {
                id: rest

                anchors.centerIn: parent
                style: Label.Caption
                font.weight: Font.Bold
                text: "+" + parent.count
            }
        }
    }
}
