import QtQuick
import Vyn

/// Ends a step of signing in. Escape presses it too.
LinkButton {
    id: button

    text: qsTr("Cancel")

    Shortcut {
        sequence: "Escape"
        enabled: button.enabled && button.visible
        onActivated: button.clicked()
    }
}
