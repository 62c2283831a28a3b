import QtQuick
import Vyn

/// The loudness of a recording over its whole length, with the played part in colour.
WaveformPicture {
    implicitHeight: 26
    playedColor: Theme.accent
    color: Theme.waveform
    Accessible.ignored: true
}
