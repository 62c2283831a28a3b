import QtQuick
import Vyn

/// Ends a step of signing in. Escape presses it too.
LinkButton {
    id: button

    text: qsTr("Cancel")

    EscapePresses {
        button: button
    }
}
