import QtQuick
import Vyn

/// A button that is nothing but its title.
Clickable {
    id: button

    implicitWidth: contentItem.implicitWidth
    implicitHeight: contentItem.implicitHeight
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1

    contentItem: Label {
        style: Label.Callout
        font.weight: Font.Medium
        color: Theme.accent
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        text: button.text
    }

    FocusRing {
        around: 4
        visible: button.visualFocus
    }
}
