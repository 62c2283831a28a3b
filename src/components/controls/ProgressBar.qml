import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shows the progress of an operation.
T.ProgressBar {
    id: bar

    implicitWidth: 150
    implicitHeight: 4

    background: Rectangle {
        radius: height / 2
        color: Theme.progressTrack
    }

    contentItem: Item {
        Rectangle {
            x: bar.mirrored ? parent.width - width : 0
            width: bar.position * parent.width
            height: parent.height
            radius: height / 2
            color: Theme.accentFill
        }
    }
}
