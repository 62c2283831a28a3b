import QtQuick
import Vyn

/// The bar at the top of a panel. What is put in stands at its beginning: round buttons, as a rule.
Item {
    id: header

    property string title
    /// The title lies on glass, as the panes beside a chat have it.
    property bool floating: false
    default property alias controls: start.data
    /// At its end.
    property alias endControls: end.data
    /// In the title's place.
    property alias middle: centre.data

    implicitHeight: 52
    implicitWidth: 200
    width: parent ? parent.width : implicitWidth

    Item {
        id: centre

        // Clear of the buttons on both sides.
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
