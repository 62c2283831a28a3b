import QtQuick
import Vyn

/// A part of the storage with its size, and a button if it can be cleared.
Item {
    id: row

    required property var part
    required property color color

    signal cleared

    width: parent ? parent.width : implicitWidth
    implicitHeight: Math.max(texts.height, clear.visible ? clear.height : 0) + 26
    Accessible.role: Accessible.StaticText
    Accessible.name: part.title + ", " + part.size

    Rectangle {
        anchors.verticalCenter: parent.verticalCenter
        width: 9
        height: 9
        radius: height / 2
        color: row.color
    }

    Column {
        id: texts

        anchors.left: parent.left
        anchors.leftMargin: 19
        anchors.right: size.left
        anchors.rightMargin: Theme.space16
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space4

        Label {
            width: parent.width
            elide: Text.ElideRight
            text: row.part.title
            Accessible.ignored: true
        }

        Label {
            width: parent.width
            visible: text !== ""
            style: Label.Footnote
            wrapMode: Text.Wrap
            color: Theme.secondary
            text: row.part.detail
        }
    }

    FixedWidthNumber {
        id: size

        anchors.right: parent.right
        anchors.rightMargin: 76
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Body
        color: Theme.secondary
        text: row.part.size
        Accessible.ignored: true
    }

    Button {
        id: clear

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        width: 66
        height: 26
        visible: row.part.kind >= 0
        text: qsTr("Clear…")
        Accessible.name: qsTr("Clear cached %1").arg(row.part.title.toLocaleLowerCase())
        onClicked: row.cleared()
    }
}
