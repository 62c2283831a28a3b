import QtQuick
import QtQuick.Layouts
import Vyn

/// A recording that can be played: a button, its waveform to click and drag in, and the time.
RowLayout {
    id: row

    required property list<real> levels
    required property real duration
    required property real elapsed
    required property bool playing

    signal toggled()
    signal seekRequested(seconds: real)

    spacing: Theme.space8

    PlayDisc {
        text: row.playing ? qsTr("Pause voice message") : qsTr("Play voice message")
        playing: row.playing
        onClicked: row.toggled()
        Keys.onLeftPressed: row.seekRequested(Math.max(0, row.elapsed - 1))
        Keys.onRightPressed: row.seekRequested(Math.min(row.duration, row.elapsed + 1))
    }

    Waveform {
        Layout.fillWidth: true
        levels: row.levels
        progress: row.elapsed / Math.max(row.duration, 0.001)

        MouseArea {
            function seek(x: real) {
                row.seekRequested(Math.max(0, Math.min(1, x / Math.max(width, 1))) * row.duration);
            }

            anchors.fill: parent
            // Otherwise, dragging would also scroll the list or move the window.
            preventStealing: true
            onPressed: mouse => seek(mouse.x)
            onPositionChanged: mouse => seek(mouse.x)
        }
    }

    FixedWidthNumber {
        text: PlayingTime.text(row.playing || row.elapsed > 0 ? row.elapsed : row.duration)
    }
}
