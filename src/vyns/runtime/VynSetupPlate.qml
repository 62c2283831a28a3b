import QtQuick
import Vyn

/// Over the composer of an agent's chat: how far the agent's computer is. Without anything to tell it takes no room.
Item {
    id: plate

    required property VynComputer computer

    implicitHeight: status.implicitHeight > 0 ? status.height + 2 * status.y : 0
    visible: implicitHeight > 0

    Surface {
        anchors.fill: parent
        material: Surface.Glass
        radius: Math.min(height / 2, Theme.sheetRadius)
    }

    VynSetupStatus {
        id: status

        x: 15
        y: 8
        width: parent.width - 2 * x
        computer: plate.computer
    }
}
