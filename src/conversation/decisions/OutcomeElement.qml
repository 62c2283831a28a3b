import QtQuick
import Vyn

/// The line with the outcome of a request.
Item {
    id: element

    required property MessageContent content
    required property string iconName
    required property var text

    width: outcome.x + outcome.width
    height: outcome.height + 16

    TextBackground {
        anchors.topMargin: Theme.space4
        anchors.bottomMargin: Theme.space4
        theme: element.content.theme
    }

    Icon {
        x: element.content.theme.plateSide
        y: 8
        name: element.iconName
        color: element.content.theme.secondary
    }

    MessageText {
        id: outcome

        x: 22 + element.content.theme.plateSide
        y: 8
        widest: element.content.widest - x
        ink: element.content.theme.secondary
        size: 13
        text: element.text
        selectable: element.content.selectable
    }
}
