import QtQuick
import Vyn

/// A card in a message that opens something. `text` is its name for screen readers.
Clickable {
    id: card

    property alias showsBorder: container.showsBorder
    default property alias parts: container.data

    opacity: down ? Theme.pressedOpacity : 1

    MessageCardContainer {
        id: container

        anchors.fill: parent
    }

    FocusRing {
        around: Theme.fileCardRadius
        visible: card.visualFocus
    }
}
