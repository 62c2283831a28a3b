import QtQuick
import Vyn

/// The background of a message. Without avatars, it has a tail on the sender's side, for which the lowest 5
/// pixels are reserved.
Item {
    id: bubble

    required property ChatTheme theme
    required property bool own
    /// The row of the message is highlighted.
    property bool highlighted: false
    readonly property color color: own ? theme.sent : highlighted ? Theme.bubbleHighlighted : theme.received
    readonly property int tail: theme.avatars ? 0 : 5

    Rectangle {
        width: bubble.width
        height: bubble.height - bubble.tail
        radius: Math.min(Theme.bubbleRadius, width / 2, height / 2)
        color: bubble.color
    }

    Loader {
        active: bubble.tail > 0

        sourceComponent: BubbleTail {
            x: bubble.own ? bubble.width - width : 0
            y: bubble.height - height
            mirrored: bubble.own
            color: bubble.color
        }
    }
}
