import QtQuick
import Vyn

/// Shows why the user's agents couldn't be loaded or changed, with a button to retry.
FailureRow {
    required property VynInfoModel info

    x: 18
    width: parent.width - 2 * x
    height: visible ? implicitHeight : 0
    message: info.error
    onRetried: info.retry()
}
