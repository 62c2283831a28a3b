import QtQuick
import Vyn

/// A row of a card that does something, with an icon where `icon.name` is set.
Clickable {
    id: action

    /// What the row is about holds now, at its end.
    property alias value: row.value
    property alias valueLines: row.valueLines
    /// It leads to a further page.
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
