import QtQuick
import Vyn

/// How something that floats comes and goes.
Transition {
    id: fade

    required property real to
    property int time: Theme.fadeTime
    property int curve: Easing.OutCubic

    NumberAnimation {
        property: "opacity"
        from: 1 - fade.to
        to: fade.to
        // Nothing goes at once: what closes can still tell what it was for.
        duration: Math.max(fade.time, 1 - fade.to)
        easing.type: fade.curve
    }
}
