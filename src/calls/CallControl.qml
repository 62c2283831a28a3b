import QtQuick
import Vyn

/// A round button of a call, with its name below.
Clickable {
    id: control

    required property color fill
    property color ink: Theme.callInk

    implicitWidth: 70
    implicitHeight: 50 + 6 + title.height
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1

    contentItem: Item {
        Rectangle {
            id: disc

            anchors.horizontalCenter: parent.horizontalCenter
            width: 50
            height: 50
            radius: 25
            color: control.fill

            Icon {
                anchors.centerIn: parent
                size: 23
                name: control.icon.name
                color: control.ink
            }

            FocusRing {
                around: parent.radius
                visible: control.visualFocus
            }
        }

        Label {
            id: title

            anchors.horizontalCenter: parent.horizontalCenter
            anchors.top: disc.bottom
            anchors.topMargin: 6
            style: Label.Caption
            color: Theme.callInk
            text: control.text
            Accessible.ignored: true
        }
    }
}
