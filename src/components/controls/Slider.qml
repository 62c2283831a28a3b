import QtQuick
import QtQuick.Templates as T
import Vyn

/// A slider, whose `text` isn't drawn, but tells screen readers what the value is for. `moved` is emitted
/// when the person changes the value.
T.Slider {
    id: slider

    property string text

    implicitWidth: 150
    implicitHeight: 22
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.name: text

    background: Rectangle {
        y: (slider.height - height) / 2
        width: slider.width
        height: 4
        radius: 2
        color: Theme.progressTrack

        Rectangle {
            x: slider.mirrored ? parent.width - width : 0
            width: slider.position * parent.width
            height: parent.height
            radius: parent.radius
            color: Theme.accentFill
        }
    }

    handle: Rectangle {
        x: slider.visualPosition * (slider.width - width)
        y: (slider.height - height) / 2
        width: 18
        height: 18
        radius: 9
        color: Theme.knob

        Shadow {
            kind: Shadow.Knob
            radius: 9
        }

        FocusRing {
            around: parent.radius
            visible: slider.visualFocus
        }
    }
}
