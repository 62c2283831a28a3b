import QtQuick
import Vyn

/// The bar at the top of a panel. Its children are placed at the start, usually round buttons.
Item {
    id: header

    property string title
    /// The title has a glass background, as in the panes beside a chat.
    property bool floating: false
    default property alias controls: start.data
    /// The items at the end of the bar.
    property alias endControls: end.data
    /// Items in place of the title.
    property alias middle: centre.data

    implicitHeight: 52
    implicitWidth: 200
    width: parent ? parent.width : implicitWidth

    Item {
        id: centre

        // Leaves space for the buttons, equally on both sides.
        readonly property real side: Theme.cardInset + Math.max(start.width, end.width) + Theme.space8

        x: side
        width: header.width - 2 * side
        height: header.height

        Surface {
            anchors.centerIn: parent
            width: Math.min(2 * Math.ceil(heading.implicitWidth / 2) + 30, parent.width)
            height: 36
            material: Surface.Glass
            visible: header.floating && header.title !== ""
        }

        Label {
            id: heading

            anchors.centerIn: parent
            width: Math.min(implicitWidth, parent.width - (header.floating ? 30 : 0))
            style: Label.Title3
            elide: Text.ElideRight
            text: header.title
            visible: text !== ""
            Accessible.role: Accessible.Heading
        }
    }

    Row {
        id: start

        anchors.left: parent.left
        anchors.leftMargin: Theme.cardInset
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space8
    }

    Row {
        id: end

        anchors.right: parent.right
        anchors.rightMargin: Theme.cardInset
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space8
    }
}
