import QtQuick
import Vyn

/// A file that goes with the message.
Rectangle {
    id: chip

    required property string name
    required property bool image

    signal removed

    implicitWidth: label.x + label.width + 32
    implicitHeight: 36
    radius: Theme.menuRadius
    color: Theme.codeFill
    Accessible.role: Accessible.ListItem
    Accessible.name: name

    Icon {
        x: 10
        anchors.verticalCenter: parent.verticalCenter
        name: chip.image ? "photo" : "doc.fill"
        color: Theme.secondary
    }

    Label {
        id: label

        x: 34
        width: Math.min(Math.ceil(implicitWidth), 156)
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Callout
        elide: Text.ElideMiddle
        text: chip.name
        Accessible.ignored: true
    }

    RoundButton {
        anchors.right: parent.right
        anchors.rightMargin: Theme.space4
        anchors.verticalCenter: parent.verticalCenter
        glass: false
        size: 24
        icon.width: 14
        icon.name: "xmark.circle.fill"
        icon.color: Theme.secondary
        text: qsTr("Remove %1").arg(chip.name)
        onClicked: chip.removed()
    }
}
