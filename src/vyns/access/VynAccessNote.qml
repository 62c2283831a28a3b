import QtQuick
import Vyn

/// Stands where an agent's page has nothing to show: it is being read, or that has failed.
Item {
    id: note

    /// Null for nothing that is awaited.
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
