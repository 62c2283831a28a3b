import QtQuick
import Vyn

/// A button that only consists of its title, like a link.
Clickable {
    id: button

    /// For links at the bottom of a page.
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
