import QtQuick
import Vyn

/// A person that a file can be shared with. The buttons are at the end of the row.
Item {
    id: row

    required property string name
    /// The texts beside the name and below it.
    property string aside
    property string below
    default property alias buttons: ways.data

    implicitHeight: Math.max(26, texts.height)
    Accessible.role: Accessible.ListItem
    Accessible.name: name
    Accessible.description: aside + below

    Column {
        id: texts

        anchors.verticalCenter: parent.verticalCenter
        width: ways.x - Theme.space12

        Row {
            width: parent.width
            spacing: Theme.space8

            // The name gets at least half of the width, and more if the text beside it is short.
            Label {
                id: called

                width: Math.min(implicitWidth, Math.max(parent.width / 2, parent.width - parent.spacing - other.implicitWidth))
                elide: Text.ElideRight
                text: row.name
                Accessible.ignored: true
            }

            Label {
                id: other

                width: Math.min(implicitWidth, parent.width - parent.spacing - called.width)
                visible: text !== ""
                elide: Text.ElideRight
                color: Theme.secondary
                text: row.aside
                Accessible.ignored: true
            }
        }

        Label {
            visible: text !== ""
            style: Label.Caption
            color: Theme.secondary
            text: row.below
            Accessible.ignored: true
        }
    }

    Row {
        id: ways

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space12
    }
}
