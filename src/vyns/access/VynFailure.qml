import QtQuick
import Vyn

/// Why the panel of the user's agents could not read or change them.
FailureRow {
    required property VynInfoModel info

    x: 18
    width: parent.width - 2 * x
    height: visible ? implicitHeight : 0
    message: info.error
    onRetried: info.retry()
}
