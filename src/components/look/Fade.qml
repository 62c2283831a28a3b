import QtQuick
import Vyn

/// Fades a popup or another floating item in or out.
Transition {
    id: fade

    required property real to
    property int time: Theme.fadeTime
    property int curve: Easing.OutCubic

    NumberAnimation {
        property: "opacity"
        from: 1 - fade.to
        to: fade.to
        // Takes at least 1 ms when closing. Without an animation, a popup emits `closed` inside `close()`,
        // and may be deleted before it has emitted its other signals.
        duration: Math.max(fade.time, 1 - fade.to)
        easing.type: fade.curve
    }
}
