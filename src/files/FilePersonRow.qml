import QtQuick
import Vyn

/// Somebody whom a file can be shared with. What can be done stands at the end of the row.
Item {
    id: row

    required property string name
    /// Beside the name, and below it.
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

            // The name has the room that the other doesn't need, and at least half of it.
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
