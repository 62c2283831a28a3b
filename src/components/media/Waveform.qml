import QtQuick
import Vyn

/// How loud a recording is from its beginning to its end, with the played part in colour.
WaveformPicture {
    implicitHeight: 26
    playedColor: Theme.accent
    color: Theme.waveform
    Accessible.ignored: true
}
