import QtQuick
import Vyn

/// The blinking line where text is entered. It starts anew with every key, so that it is seen while it moves.
Item {
    id: cursor

    visible: parent.activeFocus && !parent.readOnly && parent.selectionStart === parent.selectionEnd

    Rectangle {
        id: line

        x: 0.5
        width: 1.5
        height: cursor.height
        color: Theme.accent
    }

    Connections {
        target: cursor.parent

        function onCursorPositionChanged() {
            line.visible = true;
            blink.restart();
        }
    }

    Timer {
        id: blink

        interval: Qt.styleHints.cursorFlashTime / 2
        running: cursor.visible && interval > 0
        repeat: true
        onTriggered: line.visible = !line.visible
        onRunningChanged: line.visible = true
    }
}
