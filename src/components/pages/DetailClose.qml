import QtQuick
import Vyn

/// Closes the panel whose header contains it. Escape presses it, too.
RoundButton {
    id: button

    text: qsTr("Close")
    icon.name: "xmark"
    icon.width: 15

    EscapeShortcut {
        button: button
    }
}
