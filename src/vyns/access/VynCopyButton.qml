import QtQuick
import Vyn

/// Copies a text, and shows for a moment that it has.
RoundButton {
    id: button

    required property string value

    size: 28
    glass: false
    text: qsTr("Copy")
    icon.name: copied.running ? "checkmark" : "doc.on.doc"
    icon.color: Theme.secondary
    onClicked: {
        Clipboard.copy(value);
        copied.restart();
    }

    Timer {
        id: copied

        interval: 2000
    }
}
