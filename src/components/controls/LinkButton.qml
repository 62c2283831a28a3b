import QtQuick
import Vyn

/// A button that is nothing but its title.
Clickable {
    id: button

    /// For what stands at the foot of a page.
    property bool small: false
    property color ink: Theme.accent

    implicitWidth: contentItem.implicitWidth
    implicitHeight: contentItem.implicitHeight
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1

    contentItem: Label {
        style: button.small ? Label.Footnote : Label.Callout
        font.weight: button.small ? Font.Normal : Font.Medium
        color: button.ink
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        text: button.text
    }

    FocusRing {
        around: 4
        visible: button.visualFocus
    }
}
