import QtQuick
import Vyn

/// Asks what to do when Escape is pressed on a sheet with changes that would be lost. The sheet stays open
/// until the person has answered.
Confirmation {
    id: question

    required property Sheet page
    /// Whether there are changes that would be lost.
    required property bool asks
    /// Use the sheet's own keys, because a menu above it handles Escape itself.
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
