import QtQuick
import Vyn

/// The blinking line where text is entered. It starts anew with every key, so that it is seen while it moves.
Rectangle {
    id: cursor

    width: 2
    color: Theme.accent
    visible: parent.activeFocus && !parent.readOnly && parent.selectionStart === parent.selectionEnd

    Connections {
        target: cursor.parent

        function onCursorPositionChanged() {
            cursor.opacity = 1;
            blink.restart();
        }
    }

    Timer {
        id: blink

        interval: Qt.styleHints.cursorFlashTime / 2
        running: cursor.visible && interval > 0
        repeat: true
        onTriggered: cursor.opacity = 1 - cursor.opacity
        onRunningChanged: cursor.opacity = 1
    }
}
