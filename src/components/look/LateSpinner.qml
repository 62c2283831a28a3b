import QtQuick
import Vyn

/// A spinner that only appears after a moment, so that it doesn't flicker.
Spinner {
    id: spinner

    /// Whether something is loading.
    property bool waits: true

    visible: waits && !patience.running

    Timer {
        id: patience

        interval: 200
        running: spinner.waits
    }
}
