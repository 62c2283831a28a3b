import QtQuick
import Vyn

/// What the rows below it in a menu are about.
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
