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

    /// `adding`: beside those that are chosen already.
    signal picked(bool adding)
    signal toggled
    /// A second click: this one, and nothing else.
    signal opened

    implicitHeight: 50
    Accessible.role: Accessible.ListItem
    Accessible.name: name
    Accessible.description: savedBy + ", " + amount
    Accessible.selectable: true
    Accessible.selected: chosen
    Accessible.onPressAction: toggled()

    Rectangle {
        anchors.fill: parent
        radius: Theme.listRowRadius
        color: row.chosen ? Theme.highlight : pointer.containsMouse ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 0
            around: Theme.listRowRadius - 3
            visible: row.ListView.isCurrentItem && row.ListView.view.activeFocus
        }
    }

    Rectangle {
        id: tile

        x: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        width: 34
        height: 34
        radius: Theme.tileRadius
        color: Theme.buttonFill

        FileIcon {
            anchors.centerIn: parent
            size: 19
            fileName: row.name
            color: Theme.secondary
        }
    }

    Column {
        anchors.left: tile.right
        anchors.leftMargin: Theme.space12
        anchors.right: size.left
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        spacing: 3

        Label {
            width: parent.width
            font.weight: Font.Medium
            elide: Text.ElideMiddle
            text: row.name
            Accessible.ignored: true
        }

        Label {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            elide: Text.ElideRight
            text: row.savedBy
            Accessible.ignored: true
        }
    }

    Figures {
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
        onClicked: mouse => row.picked((mouse.modifiers & (Qt.ControlModifier | Qt.ShiftModifier)) !== 0)
        onDoubleClicked: row.opened()
    }
}
