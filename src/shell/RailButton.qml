import QtQuick
import Vyn

/// An entry of the rail. `text` is its tooltip and its name for screen readers.
Clickable {
    id: button

    property string selectedIcon: icon.name
    property bool selected: false
    property alias keys: shortcut.sequence

    implicitWidth: 44
    implicitHeight: 44
    Tooltip.text: text
    Accessible.selected: selected
    Accessible.description: selected ? qsTr("Selected") : ""

    Shortcut {
        id: shortcut

        onActivated: button.clicked()
    }

    background: Rectangle {
        anchors.fill: parent
        anchors.margins: 2
        radius: width / 2
        color: button.selected ? Theme.rowSelected : button.hovered ? Theme.rowHover : "transparent"

        FocusRing {
            around: parent.radius
            visible: button.visualFocus
        }
    }

    contentItem: Item {
        opacity: button.down ? Theme.roundPressedOpacity : 1

        Icon {
            anchors.centerIn: parent
            size: 22
            name: button.selected ? button.selectedIcon : button.icon.name
            color: button.selected ? Theme.ink : Theme.secondary
        }
    }
}
