import QtQuick
import Vyn

/// The progress of an upload or download, with a button to cancel it.
BoxLayout {
    id: control

    required property ChatTransfer transfer
    /// The word for the transfer, as in "Cancel upload".
    required property string label
    readonly property int percent: transfer?.percent ?? -1

    horizontal: true
    spacing: Theme.space6
    alignment: 0.5

    Spinner {
        width: control.percent < 0 ? 14 : 0
        height: 14
        size: 14
        visible: width > 0
        Accessible.name: control.label
    }

    ProgressBar {
        width: control.percent < 0 ? 0 : 72
        visible: width > 0
        to: 100
        value: control.percent
        Accessible.name: control.label
    }

    Label {
        width: control.percent < 0 ? 0 : 31
        visible: width > 0
        style: Label.Caption
        horizontalAlignment: Text.AlignRight
        color: Theme.secondary
        text: qsTr("%1%").arg(control.percent)
    }

    RoundButton {
        size: 20
        glass: false
        icon.name: "xmark.circle.fill"
        icon.width: 14
        icon.color: Theme.secondary
        enabled: !(control.transfer?.cancelled ?? true)
        text: qsTr("Cancel %1").arg(control.label)
        Tooltip.text: text
        onClicked: control.transfer.cancel()
    }
}
