import QtQuick
import Vyn

/// A row of the account list with a picture of 32 by 32 pixels, a title, and optionally a line below it.
Clickable {
    id: entry

    default property alias picture: frame.data
    property string detail
    property int style: Label.Headline
    /// Space at the end for other items.
    property real end: 0

    implicitHeight: 56
    Accessible.description: detail
    // The mouse and the keys move the same highlight, as in a menu.
    onHoveredChanged: if (hovered) forceActiveFocus(Qt.MouseFocusReason)

    background: Rectangle {
        radius: Theme.chatRowRadius
        color: entry.activeFocus ? Theme.rowSelected : "transparent"

        FocusRing {
            around: parent.radius
            visible: entry.visualFocus
        }
    }

    contentItem: Item {
        Item {
            id: frame

            x: Theme.space10
            anchors.verticalCenter: parent.verticalCenter
            width: 32
            height: 32
        }

        Column {
            anchors.verticalCenter: parent.verticalCenter
            x: 53
            width: parent.width - x - Theme.space10 - entry.end
            spacing: 3

            Label {
                width: parent.width
                style: entry.style
                elide: Text.ElideRight
                text: entry.text
            }

            Label {
                width: parent.width
                visible: text !== ""
                style: Label.Callout
                elide: Text.ElideMiddle
                color: Theme.secondary
                text: entry.detail
            }
        }
    }
}
