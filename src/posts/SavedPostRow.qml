import QtQuick
import Vyn

/// A saved post in the list.
Rectangle {
    id: row

    required property string post
    required property string author
    required property string summary
    property bool chosen: false
    property bool focused: false

    signal clicked

    height: texts.height + 2 * 7
    radius: Theme.listRowRadius
    color: chosen ? Theme.chatOpen : area.containsMouse ? Theme.rowHover : "transparent"
    Accessible.role: Accessible.ListItem
    Accessible.name: author + ": " + summary
    Accessible.selectable: true
    Accessible.selected: chosen
    Accessible.onPressAction: clicked()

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

    MouseArea {
        id: area

        anchors.fill: parent
        hoverEnabled: true
        onClicked: row.clicked()
    }

    FocusRing {
        anchors.margins: 1
        around: Theme.listRowRadius - 4
        visible: row.focused
    }
}
