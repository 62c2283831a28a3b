import QtQuick
import Vyn

/// A saved message in the list. Several can be selected.
Rectangle {
    id: row

    required property int index
    required property string sender
    required property string preview
    required property string chat
    required property bool chosen
    property bool focused: false

    signal clicked(int modifiers)

    height: texts.height + 2 * 7
    radius: Theme.listRowRadius
    color: chosen ? Theme.chatOpen : area.containsMouse ? Theme.rowHover : "transparent"
    onFocusedChanged: focused && ScreenReader.follow(row)
    Accessible.role: Accessible.ListItem
    Accessible.name: qsTr("%1: %2").arg(sender).arg(SpokenText.of(preview))
    Accessible.description: chat
    Accessible.selectable: true
    Accessible.selected: chosen
    Accessible.focusable: true
    Accessible.focused: focused
    Accessible.onPressAction: clicked(Qt.NoModifier)

    Column {
        id: texts

        x: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width - 2 * x
        spacing: 7

        Label {
            width: parent.width
            style: Label.Headline
            elide: Text.ElideRight
            text: row.sender
            Accessible.ignored: true
        }

        HighlightedLabel {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            maximumLineCount: 2
            text: row.preview
            Accessible.ignored: true
        }

        Label {
            width: parent.width
            style: Label.Caption
            color: Theme.secondary
            elide: Text.ElideRight
            text: row.chat
            Accessible.ignored: true
        }
    }

    MouseArea {
        id: area

        anchors.fill: parent
        hoverEnabled: true
        onClicked: mouse => row.clicked(mouse.modifiers)
    }

    FocusRing {
        anchors.margins: 1
        around: Theme.listRowRadius - 4
        visible: row.focused
    }
}
