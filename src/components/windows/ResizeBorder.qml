import QtQuick
import Vyn

/// The edges of a window, which resize it when they are dragged.
Item {
    id: border

    Repeater {
        model: [Qt.TopEdge, Qt.BottomEdge, Qt.LeftEdge, Qt.RightEdge, Qt.TopEdge | Qt.LeftEdge,
            Qt.BottomEdge | Qt.RightEdge, Qt.TopEdge | Qt.RightEdge, Qt.BottomEdge | Qt.LeftEdge]

        MouseArea {
            required property int modelData
            readonly property int horizontal: modelData & (Qt.LeftEdge | Qt.RightEdge)
            readonly property int vertical: modelData & (Qt.TopEdge | Qt.BottomEdge)
            readonly property int thickness: 5
            readonly property int corner: 8
            property bool begun: false

            x: horizontal === Qt.RightEdge ? border.width - width : horizontal ? 0 : corner
            y: vertical === Qt.BottomEdge ? border.height - height : vertical ? 0 : corner
            width: !horizontal ? border.width - 2 * corner : vertical ? corner : thickness
            height: !vertical ? border.height - 2 * corner : horizontal ? corner : thickness
            cursorShape: !horizontal ? Qt.SizeVerCursor : !vertical ? Qt.SizeHorCursor
                : modelData === (Qt.TopEdge | Qt.LeftEdge) || modelData === (Qt.BottomEdge | Qt.RightEdge)
                ? Qt.SizeFDiagCursor : Qt.SizeBDiagCursor
            // After a short movement, the button may already be released when the events arrive. The desktop
            // would then continue until the next click.
            function begin() {
                if (pressed)
                    Window.window.startSystemResize(modelData);
            }

            onPressed: begun = false
            onPositionChanged: {
                if (!begun) {
                    begun = true;
                    Qt.callLater(begin);
                }
            }
        }
    }
}
