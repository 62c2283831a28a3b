import QtQuick
import Vyn

/// Turns a setting on or off immediately. Its `text` isn't drawn, because the row around the switch shows it.
ChoiceControl {
    id: control

    implicitWidth: 38
    implicitHeight: 22

    indicator: Rectangle {
        width: control.width
        height: control.height
        radius: height / 2
        color: control.checked ? Theme.accentFill : Theme.switchOff

        Rectangle {
            x: control.checked !== control.mirrored ? parent.width - width - 2 : 2
            y: 2
            width: 18
            height: 18
            radius: 9
            color: Theme.knob

            Shadow {
                kind: Shadow.Knob
                radius: 9
                // A disabled switch is translucent, so the shadow would be visible through the knob.
                visible: control.enabled
            }

            Behavior on x {
                NumberAnimation {
                    duration: Theme.switchTime
                    easing.type: Easing.InOutQuad
                }
            }
        }

        FocusRing {
            around: parent.radius
            visible: control.visualFocus
        }
    }

    ButtonKeys {}
}
