import QtQuick
import Vyn

/// The card of messages that were forwarded as one. A click opens them.
Clickable {
    id: card

    required property ChatTheme theme
    /// The maximum width.
    required property int widest
    required property string title
    /// The first two messages, or empty.
    required property string first
    required property string second
    /// For `ForwardedHistorySheet`.
    required property var history

    readonly property real textWidth: Math.ceil(Math.max(heading.implicitWidth, firstLine.implicitWidth, secondLine.implicitWidth, source.implicitWidth))

    width: Math.min(280, widest, textWidth + 2 * Theme.space12)
    height: source.y + source.height + Theme.space10
    text: title
    Accessible.description: SpokenText.of((qsTr("Chat history") + "\n" + first + "\n" + second).trim())
    opacity: down ? Theme.pressedOpacity : 1

    component Line: Label {
        x: Theme.space12
        width: card.width - 2 * x
        height: implicitHeight * (text !== "")
        style: Label.Callout
        color: Theme.secondary
        elide: Text.ElideRight
        maximumLineCount: 1
        Accessible.ignored: true
    }

    background: Rectangle {
        radius: Theme.bubbleRadius
        color: card.theme.received

        FocusRing {
            around: parent.radius
            visible: card.visualFocus
        }
    }

    contentItem: Item {
        Line {
            id: heading

            y: Theme.space10
            style: Label.Headline
            color: Theme.ink
            text: card.title
        }

        Line {
            id: firstLine

            y: heading.y + heading.height + Theme.space4
            text: card.first
        }

        Line {
            id: secondLine

            y: firstLine.y + firstLine.height + (text ? Theme.space4 : 0)
            text: card.second
        }

        Separator {
            id: line

            x: Theme.space12
            y: secondLine.y + secondLine.height + Theme.space6
            width: card.width - 2 * x
        }

        Line {
            id: source

            y: line.y + Theme.space6
            style: Label.Caption
            text: qsTr("Chat history")
        }
    }
}
