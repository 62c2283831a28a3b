import QtQuick
import Vyn

/// The round button that sends the message.
Clickable {
    id: button

    implicitWidth: 30
    implicitHeight: 30
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1
    Tooltip.text: text

    background: Rectangle {
        anchors.fill: parent
        anchors.margins: 1
        radius: height / 2
        color: Theme.accentFill
    }

    contentItem: Icon {
        name: "arrow.up"
        size: 18
        color: Theme.accentText
    }

    FocusRing {
        around: 15
        visible: button.visualFocus
    }
}
