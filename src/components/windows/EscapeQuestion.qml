import QtQuick
import Vyn

/// Asks what Escape means on a sheet on which something would be lost. The sheet doesn't close by itself then.
Confirmation {
    id: question

    required property Sheet page
    /// There is something to lose.
    required property bool asks
    readonly property Shortcut keys: Shortcut {
        sequence: "Escape"
        enabled: question.asks && question.page.opened && !question.visible
        onActivated: question.open()
    }

    z: 1
    title: qsTr("Discard changes?")
    action: qsTr("Discard")
    destructive: true
    onAccepted: page.reject()
}
