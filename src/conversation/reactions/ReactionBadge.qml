import QtQuick
import Vyn

/// The first three reactions to a message, as discs at the corner of its bubble.
Item {
    id: badge

    /// As for `ReactionBar`.
    required property var chips
    /// The message is the user's own.
    required property bool own
    readonly property int more: chips.length - 3

    width: row.implicitWidth
    height: 30
    Accessible.role: Accessible.StaticText
    Accessible.name: qsTr("Reactions")
    Accessible.description: chips.map(chip => chip.emoji + " " + chip.count).join(", ")

    Slots {
        id: row

        horizontal: true
        spacing: 2
        alignment: 0.5
        entries: badge.chips.slice(0, 3).concat(badge.more > 0 ? [{ kind: "more", count: badge.more }] : [])
        views: ({
                chip: chip,
                more: more
            })
    }

    Component {
        id: chip

        Rectangle {
            required property string emoji
            required property int count
            required property bool own
            required property string names

            width: Math.max(30, count > 1 ? Math.ceil(label.implicitWidth) + 12 : 0)
            height: 30
            radius: 15
            color: own ? Theme.accentFill : Theme.agentBadge
            border.width: 1
            border.color: Theme.content
            Tooltip.text: names

            Label {
                id: label

                anchors.centerIn: parent
                style: Label.Title3
                color: parent.own ? Theme.accentText : Theme.ink
                text: parent.count > 1 ? parent.emoji + " " + parent.count : parent.emoji
            }
        }
    }

    Component {
        id: more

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
