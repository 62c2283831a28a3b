import QtQuick
import Vyn

/// A saved post in the list.
ListRow {
    id: row

    required property string post
    required property string author
    required property string summary
    property bool chosen: false

    implicitHeight: texts.height + 2 * 7
    Accessible.name: author + ": " + summary
    Accessible.selectable: true
    Accessible.selected: chosen

    background: Rectangle {
        radius: Theme.listRowRadius
        color: row.chosen ? Theme.chatOpen : row.hovered ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 1
            around: Theme.listRowRadius - 4
            visible: row.reached
        }
    }

    Column {
        id: texts

        x: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width - 2 * x
        spacing: 5

        Label {
            width: parent.width
            style: Label.Headline
            elide: Text.ElideRight
            text: row.author
            Accessible.ignored: true
        }

        Label {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
            text: row.summary
            Accessible.ignored: true
        }
    }
}
