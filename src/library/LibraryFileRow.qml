import QtQuick
import Vyn

/// A file in a list to choose from.
Item {
    id: row

    required property int index
    required property var file
    required property string name
    required property string savedBy
    required property string amount
    required property bool chosen
    /// The row is marked as focused.
    property bool reached: false

    /// Emitted when the mouse has selected the row.
    signal picked(int modifiers)
    /// Emitted to add the file to the selection, or to remove it.
    signal clicked
    /// Emitted on a double click, to choose only this file.
    signal opened

    implicitHeight: 50
    Accessible.role: Accessible.ListItem
    Accessible.name: name
    Accessible.description: savedBy + ", " + amount
    Accessible.selectable: true
    Accessible.selected: chosen
    Accessible.focusable: true
    Accessible.focused: reached
    Accessible.onPressAction: clicked()
    onReachedChanged: reached && ScreenReader.follow(this)

    Rectangle {
        anchors.fill: parent
        radius: Theme.listRowRadius
        color: row.chosen ? Theme.highlight : pointer.containsMouse ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 0
            around: Theme.listRowRadius - 3
            visible: row.reached
        }
    }

    LibraryFileLabel {
        anchors.left: parent.left
        anchors.leftMargin: Theme.space10
        anchors.right: size.left
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        name: row.name
        savedBy: row.savedBy
    }

    FixedWidthNumber {
        id: size

        anchors.right: parent.right
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Callout
        color: Theme.secondary
        text: row.amount
        Accessible.ignored: true
    }

    MouseArea {
        id: pointer

        anchors.fill: parent
        hoverEnabled: true
        onClicked: mouse => row.picked(mouse.modifiers)
        onDoubleClicked: row.opened()
    }
}
