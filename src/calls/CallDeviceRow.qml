import QtQuick
import Vyn

/// A row with a menu for choosing a device of one kind.
Item {
    id: row

    required property string title
    property alias titles: choice.titles
    property alias currentIndex: choice.currentIndex

    signal activated(index: int)

    width: parent.width
    height: 28

    Label {
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width - choice.width - Theme.space8
        elide: Text.ElideRight
        text: row.title
        Accessible.ignored: true
    }

    PopupButton {
        id: choice

        anchors.right: parent.right
        implicitWidth: 172
        text: row.title
        onActivated: index => row.activated(index)
    }
}
