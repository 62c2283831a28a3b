import QtQuick
import Vyn

/// A heading above a group of rows in a menu.
Item {
    property alias text: title.text

    implicitHeight: 23

    Label {
        id: title

        x: 10
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Footnote
        color: Theme.secondary
    }
}
