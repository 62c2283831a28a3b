import QtQuick
import Vyn

/// Asks what Escape means on a sheet on which something would be lost. The sheet doesn't close by itself then.
Confirmation {
    id: question

    required property Sheet page
    /// There is something to lose.
    required property bool asks
    /// What lies over the sheet, such as a menu, has keys of its own.
    readonly property Connections presses: Connections {
        target: question.page.contentItem?.parent?.Keys ?? null

        function onEscapePressed(event: KeyEvent) {
            event.accepted = question.asks && question.page.opened;
            if (event.accepted)
                question.open();
        }
    }

    z: 1
    title: qsTr("Discard changes?")
    action: qsTr("Discard")
    destructive: true
    onAccepted: page.reject()
}
