import QtQuick
import Vyn

/// A spinner that only appears after a moment, so that it doesn't flicker.
Spinner {
    id: spinner

    /// Whether something is loading.
    property bool waits: true

    visible: waits && !delay.running

    Timer {
        id: delay

        interval: 200
        running: spinner.waits
    }
}
