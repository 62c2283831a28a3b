import QtQuick
import Vyn

/// The blinking text cursor. It is always visible while it moves, and stops blinking after a while, because
/// each change repaints the whole window.
Item {
    id: cursor

    property int changes: 0

    visible: parent.activeFocus && !parent.readOnly && parent.selectionStart === parent.selectionEnd
    onVisibleChanged: changes = 0

    Rectangle {
        id: line

        // Stay in front of the placeholder, which begins at the same position as the text.
        x: cursor.parent.length === 0 && cursor.parent.effectiveHorizontalAlignment !== TextInput.AlignRight ? -1.5 : 0.5
        width: 1.5
        height: cursor.height
        // Without a graphics card, Qt doesn't repaint what is below a partly covered pixel, unless the
        // rectangle has round corners.
        radius: 0.5
        color: Theme.accent
    }

    Connections {
        target: cursor.parent

        function onCursorPositionChanged() {
            cursor.changes = 0;
            line.visible = true;
            blink.restart();
        }
    }

    Timer {
        id: blink

        interval: Theme.cursorFlashTime / 2
        running: cursor.visible && interval > 0 && cursor.changes < 20
        repeat: true
        onTriggered: {
            line.visible = !line.visible;
            ++cursor.changes;
        }
        onRunningChanged: line.visible = true
    }
}
