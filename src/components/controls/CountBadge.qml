import QtQuick
import Vyn

/// A number on a coloured capsule, such as the number of unread messages. Hidden if it is 0.
Rectangle {
    property int count: 0

    implicitWidth: Math.max(Math.ceil(number.implicitWidth) + 10, 18)
    implicitHeight: 18
    radius: height / 2
    color: Theme.accentFill
    visible: count > 0

    Label {
        id: number

        anchors.centerIn: parent
        style: Label.Caption
        font.weight: Font.Bold
        color: Theme.accentText
        text: parent.count
    }
}
