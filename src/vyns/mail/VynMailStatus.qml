import QtQuick
import Vyn

/// What has not worked in a mailbox, with the way to try it again, or that something is awaited.
Item {
    id: status

    required property VynMail mail
    required property bool waiting

    width: parent ? parent.width : implicitWidth
    height: failure.visible ? failure.height : spinner.visible ? spinner.height + 2 * Theme.space8 : 0

    FailureRow {
        id: failure

        x: Theme.space8
        width: parent.width - 2 * x
        message: status.mail.error
        onRetried: status.mail.retry()
    }

    Spinner {
        id: spinner

        y: Theme.space8
        anchors.horizontalCenter: parent.horizontalCenter
        visible: status.waiting && !failure.visible
    }
}
