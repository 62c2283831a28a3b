import QtQuick
import Vyn

/// A card that groups rows, with a thin line between them. A row that isn't visible has no line either. To
/// group items without a line, put them into a single row.
Item {
    id: card

    default property alias rows: column.data
    /// Set this to false on a sheet.
    property alias shadow: plate.shadow
    /// All visible rows except the first one. Each has a line above it.
    property var lower: []

    implicitWidth: column.implicitWidth + 2 * Theme.cardInset
    implicitHeight: column.implicitHeight
    width: parent ? parent.width : implicitWidth

    Surface {
        id: plate

        anchors.fill: parent
    }

    Column {
        id: column

        x: Theme.cardInset
        width: card.width - 2 * x
        spacing: 1
        // Emitted only once when several rows have changed.
        onPositioningComplete: {
            const shown = Array.from(children).filter(row => row.visible && row.height > 0).slice(1);
            if (shown.length !== card.lower.length || shown.some((row, index) => row !== card.lower[index]))
                card.lower = shown;
        }
    }

    Repeater {
        model: card.lower

        Separator {
            required property Item modelData

            x: column.x
            y: (modelData?.y ?? 0) - 1
            width: column.width
        }
    }
}
