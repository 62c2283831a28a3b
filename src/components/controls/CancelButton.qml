import QtQuick
import Vyn

/// Cancels a step of the sign-in. Escape presses it, too.
LinkButton {
    id: button

    text: qsTr("Cancel")

    EscapeShortcut {
        button: button
    }
}
