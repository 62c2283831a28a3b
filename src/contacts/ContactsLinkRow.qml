import QtQuick
import Vyn

/// A row above the contacts that leads to another list. Its icon is aligned with their pictures.
Clickable {
    id: way

    property int count: 0
    /// Shows an arrow, because the row opens another page.
    property bool next: false
    property color ink: Theme.ink

    width: parent ? parent.width : implicitWidth
    implicitWidth: title.x + title.implicitWidth + 40
    implicitHeight: 36
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1
    Accessible.description: count > 0 ? count : ""

    background: Item {
        Rectangle {
            anchors.fill: parent
            anchors.leftMargin: 10
            anchors.rightMargin: 10
            radius: Theme.chatRowRadius
            color: way.hovered ? Theme.rowHover : "transparent"

            FocusRing {
                around: parent.radius
                visible: way.visualFocus
            }
        }
    }

    contentItem: Item {
        LayoutMirroring.enabled: way.mirrored
        LayoutMirroring.childrenInherit: true

        Icon {
            anchors.left: parent.left
            anchors.leftMargin: 16 + (38 - size) / 2
            anchors.verticalCenter: parent.verticalCenter
            size: 19
            name: way.icon.name
            color: way.ink === Theme.ink ? Theme.secondary : way.ink
        }

        Label {
            id: title

            anchors.left: parent.left
            anchors.leftMargin: 64
            anchors.right: parent.right
            anchors.rightMargin: 48
            anchors.verticalCenter: parent.verticalCenter
            elide: Text.ElideRight
            color: way.ink
            text: way.text
        }

        CountBadge {
            anchors.right: parent.right
            anchors.rightMargin: 16
            anchors.verticalCenter: parent.verticalCenter
            count: way.count
        }

        Icon {
            anchors.right: parent.right
            anchors.rightMargin: 14
            anchors.verticalCenter: parent.verticalCenter
            visible: way.next
            size: 14
            name: "chevron.right"
            mirrored: way.mirrored
            color: Theme.secondary
        }
    }
}
