import QtQuick
import Vyn

/// A row of a card that can be clicked, with an icon if `icon.name` is set.
Clickable {
    id: action

    /// The current value, which is shown at the end of the row.
    property alias value: row.value
    property alias valueLines: row.valueLines
    /// The row opens another page.
    property alias next: row.next
    property alias destructive: row.destructive

    implicitWidth: row.implicitWidth
    implicitHeight: row.implicitHeight
    width: parent ? parent.width : implicitWidth
    icon.color: destructive ? Theme.red : Theme.secondary
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1
    Accessible.description: value

    contentItem: DetailRow {
        id: row

        title: action.text
        iconName: action.icon.name
        iconColor: action.icon.color
        Accessible.ignored: true
    }

    FocusRing {
        anchors.margins: 1
        anchors.leftMargin: -Theme.space8
        anchors.rightMargin: -Theme.space8
        around: Theme.listRowRadius - 3
        visible: action.visualFocus
    }
}
