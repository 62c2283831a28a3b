import QtQuick
import Vyn

/// Shows the progress of an attachment's download in its upper right corner.
Surface {
    required property ChatTransfer transfer

    anchors.right: parent.right
    anchors.top: parent.top
    anchors.margins: Theme.space6
    width: control.width + 2 * Theme.space8
    height: 26
    visible: transfer !== null
    material: Surface.Glass
    shadow: false

    TransferControl {
        id: control

        anchors.centerIn: parent
        transfer: parent.transfer
        label: qsTr("download")
    }
}
