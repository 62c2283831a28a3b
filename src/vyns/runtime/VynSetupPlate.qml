import QtQuick
import Vyn

/// Shows the progress of an agent's setup above the composer of its chat. It takes no space if there is
/// nothing to show.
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
