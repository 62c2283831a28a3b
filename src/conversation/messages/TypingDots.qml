import QtQuick
import Vyn

/// Somebody is writing.
Item {
    id: typing

    required property TranscriptRow row
    property string names

    implicitHeight: 48
    Accessible.role: Accessible.ListItem
    Accessible.name: qsTr("Typing")

    Rectangle {
        id: plate

        y: 12
        width: dots.implicitWidth + 26
        height: 30
        radius: 15
        color: Theme.bubbleReceived

        Row {
            id: dots

            anchors.centerIn: parent
            spacing: Theme.space4

            Repeater {
                model: 3

                Dot {
                    width: 6
                    height: 6
                    color: Theme.secondary
                    opacity: 0.65
                }
            }
        }
    }
}
