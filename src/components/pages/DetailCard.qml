import QtQuick
import Vyn

/// A plate that groups rows. They stand one below the other with a thin line between them; a row that is not
/// visible takes its line with it. What belongs together without a line goes into a row of its own.
Item {
    id: card

    default property alias rows: column.data
    /// On a sheet cards lie flat.
    property alias shadow: plate.shadow
    /// The rows that stand below another one.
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
        // Once for all rows that have come, gone or changed.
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
