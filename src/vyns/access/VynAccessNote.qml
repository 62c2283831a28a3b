import QtQuick
import Vyn

/// Shown while an agent's page has no data: a spinner, or the error and a button to retry.
Item {
    id: note

    /// The data that has to be loaded, or null.
    required property VynAccess access

    width: parent ? parent.width : implicitWidth
    implicitHeight: access && access.error !== "" ? failure.height : 48
    visible: access !== null && !access.loaded

    Spinner {
        anchors.centerIn: parent
        visible: !failure.visible
    }

    FailureRow {
        id: failure

        message: note.access ? note.access.error : ""
        onRetried: note.access.retry()
    }
}
