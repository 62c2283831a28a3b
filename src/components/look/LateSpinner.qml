import QtQuick
import Vyn

/// For what is mostly there in a moment: a spinner would only flicker.
Spinner {
    id: spinner

    /// Something is waited for.
    property bool waits: true

    visible: waits && !patience.running

    Timer {
        id: patience

        interval: 200
        running: spinner.waits
    }
}
