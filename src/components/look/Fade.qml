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
        duration: fade.time
        easing.type: fade.curve
    }
}
