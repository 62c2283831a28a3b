import QtQuick
import Vyn

/// The texts on the card of a link. A text that only repeats another one is left out.
Item {
    id: caption

    required property string source
    required property string title
    property string detail
    readonly property string said: detail.trim()

    implicitHeight: lines.implicitHeight + 2 * Theme.space12

    // These labels draw their text as a picture, so that a chat with many links scrolls smoothly.
    component Line: HighlightedLabel {
        width: lines.width
        height: text ? implicitHeight : 0
        visible: text !== ""
        maximumLineCount: 2
    }

    BoxLayout {
        id: lines

        x: Theme.space12
        y: Theme.space12
        width: caption.width - 2 * x
        spacing: Theme.space4

        Line {
            style: Label.Caption
            color: Theme.secondary
            maximumLineCount: 1
            text: caption.source
        }

        Line {
            style: Label.Headline
            text: caption.title === caption.source ? "" : caption.title
        }

        Line {
            style: Label.Callout
            color: Theme.secondary
            text: caption.said.toLowerCase() === caption.title.toLowerCase() ? "" : caption.said
        }
    }
}
