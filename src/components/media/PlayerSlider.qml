import QtQuick
import Vyn

/// Shows and changes a player's position in its file.
MediaSlider {
    id: slider

    required property MediaPlayer player

    text: qsTr("Position")
    to: Math.max(player.duration, 0.001)
    // How far an arrow key moves the position, in seconds.
    stepSize: Math.min(5, to / 10)
    enabled: player.ready
    onMoved: player.seek(value)

    Binding on value {
        when: !slider.pressed
        restoreMode: Binding.RestoreNone
        value: slider.player.position
    }
}
