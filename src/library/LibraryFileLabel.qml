import QtQuick
import Vyn

/// A file of the library: what kind it is, its name, and who has saved it.
Item {
    id: label

    required property string name
    required property string savedBy

    implicitHeight: 34

    Rectangle {
        id: tile

        width: 34
        height: 34
        radius: Theme.tileRadius
        color: Theme.buttonFill

        FileIcon {
            anchors.centerIn: parent
            size: 19
            fileName: label.name
            color: Theme.secondary
        }
    }

    Column {
        anchors.left: tile.right
        anchors.leftMargin: Theme.space12
        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        spacing: 3

        Label {
            width: parent.width
            font.weight: Font.Medium
            elide: Text.ElideMiddle
            text: label.name
            Accessible.ignored: true
        }

        Label {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            elide: Text.ElideRight
            text: label.savedBy
            Accessible.ignored: true
        }
    }
}
