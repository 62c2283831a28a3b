import QtQuick
import QtQuick.Templates as T
import Vyn

/// Turns something on or off at once. Its `text` is not drawn: the row that holds the switch shows it.
T.Switch {
    id: control

    implicitWidth: 38
    implicitHeight: 22
    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity

    indicator: Rectangle {
        width: control.width
        height: control.height
        radius: height / 2
        color: control.checked ? Theme.accentFill : Theme.switchOff

        Rectangle {
            x: 2 + control.visualPosition * (parent.width - width - 4)
            y: 2
            width: 18
            height: 18
            radius: 9
            color: Theme.knob

            Shadow {
                kind: Shadow.Knob
                radius: 9
            }

            Behavior on x {
                enabled: !control.down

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

    ReturnPresses {}
}
