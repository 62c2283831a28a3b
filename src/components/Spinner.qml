import QtQuick
import Vyn

/// A turning arc for work of unknown length.
Item {
    id: spinner

    property real size: 16
    property color color: Theme.secondary

    implicitWidth: size
    implicitHeight: size
    Accessible.role: Accessible.Indicator
    Accessible.name: qsTr("Loading")

    Icon {
        anchors.fill: parent
        name: "arrow.clockwise"
        size: spinner.size
        color: spinner.color

        RotationAnimator on rotation {
            from: 0
            to: 360
            duration: 900
            loops: Animation.Infinite
            running: spinner.visible && spinner.Window.visibility !== Window.Hidden
        }
    }
}
