import QtQuick
import Vyn

/// A slider for media players: a thin line with a small knob, and colours that suit the background.
Slider {
    id: slider

    property color track: Theme.progressTrack
    property color played: Theme.accent
    property color ring: Theme.accent
    property real knob: 14

    background: Rectangle {
        y: (slider.height - height) / 2
        width: slider.width
        height: 4
        radius: 2
        color: slider.track

        Rectangle {
            width: slider.visualPosition * (slider.width - slider.knob) + slider.knob / 2
            height: parent.height
            radius: parent.radius
            color: slider.played
        }
    }

    handle: Rectangle {
        x: slider.visualPosition * (slider.width - width)
        y: (slider.height - height) / 2
        width: slider.knob
        height: slider.knob
        radius: height / 2
        color: Theme.knob

        Shadow {
            kind: Shadow.Knob
            radius: parent.radius
        }

        FocusRing {
            around: parent.radius
            border.color: slider.ring
            visible: slider.visualFocus
        }
    }
}
