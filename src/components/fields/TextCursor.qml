import QtQuick
import Vyn

/// The blinking line where text is entered. It starts anew with every key, so that it is seen while it moves, and
/// comes to rest when nothing is written: each change of it paints the whole window.
Item {
    id: cursor

    property int changes: 0

    visible: parent.activeFocus && !parent.readOnly && parent.selectionStart === parent.selectionEnd
    onVisibleChanged: changes = 0

    Rectangle {
        id: line

        // Before a placeholder, which stands where the text will.
        x: cursor.parent.length === 0 && cursor.parent.effectiveHorizontalAlignment !== TextInput.AlignRight ? -1.5 : 0.5
        width: 1.5
        height: cursor.height
        // Without a graphics card, what lies under the cut pixels of a rectangle with square corners isn't painted.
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
