import QtQuick
import Vyn

/// Where a card leads to, in words. What only says again what stands above it is left out.
Item {
    id: caption

    required property string source
    required property string title
    property string detail
    readonly property string said: detail.trim()

    implicitHeight: lines.implicitHeight + 2 * Theme.space12

    // Pictures, so that a chat full of links scrolls well.
    component Line: MarkedLabel {
        width: lines.width
        height: text ? implicitHeight : 0
        visible: text !== ""
        maximumLineCount: 2
    }

    Stack {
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
