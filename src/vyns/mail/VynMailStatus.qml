import QtQuick
import Vyn

/// Shows why an action in the mailbox has failed, with a button to retry, or a spinner.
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
