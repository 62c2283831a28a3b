import QtQuick
import Vyn

/// Where a player is in its file. Dragging the knob takes the player along.
MediaSlider {
    id: slider

    required property MediaPlayer player

    text: qsTr("Position")
    to: Math.max(player.duration, 0.001)
    // What an arrow key moves it by.
    stepSize: Math.min(5, to / 10)
    enabled: player.ready
    onMoved: player.seek(value)

    Binding on value {
        when: !slider.pressed
        restoreMode: Binding.RestoreNone
        value: slider.player.position
    }
}
