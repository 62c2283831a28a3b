import QtQuick
import Vyn

/// A button that copies a text, and confirms it with a checkmark for a moment.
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
