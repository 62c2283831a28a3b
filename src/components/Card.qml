import QtQuick
import Vyn

/// A plate that groups rows. What is put in stands one below the other, as wide as the card's inside.
Item {
    id: card

    default property alias rows: column.data
    property real inset: Theme.cardInset

    implicitWidth: column.implicitWidth + 2 * inset
    implicitHeight: column.implicitHeight + 2 * inset

    Surface {
        anchors.fill: parent
    }

    Column {
        id: column

        x: card.inset
        y: card.inset
        width: card.width - 2 * card.inset
    }
}
