import QtQuick
import Vyn

/// The name and the status of the computer on which an agent runs, with buttons at the end.
Item {
    id: heading

    required property string icon
    required property string title
    property string note
    default property alias controls: end.data

    width: parent ? parent.width : implicitWidth
    implicitHeight: Math.max(lines.height, end.height, 20)

    Icon {
        anchors.verticalCenter: parent.verticalCenter
        x: 1
        size: 18
        name: heading.icon
        color: Theme.secondary
    }

    Column {
        id: lines

        anchors.verticalCenter: parent.verticalCenter
        x: 32
        width: parent.width - x - (end.width > 0 ? end.width + Theme.space12 : 0)
        spacing: 3

        Label {
            width: parent.width
            elide: Text.ElideRight
            text: heading.title
        }

        Label {
            width: parent.width
            visible: text !== ""
            style: Label.Caption
            color: Theme.secondary
            elide: Text.ElideRight
            text: heading.note
        }
    }

    Row {
        id: end

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
    }
}
