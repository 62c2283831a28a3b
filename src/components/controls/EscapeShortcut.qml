import QtQuick
import Vyn

/// Makes Escape press a button, wherever the focus is in the window. If there are several such buttons, each
/// press of the key is for the one that became available last.
Shortcut {
    id: shortcut

    required property Item button
    readonly property EscapeHandler handler: EscapeHandler {
        place: shortcut.button
        available: shortcut.enabled
        onSelected: shortcut.button.clicked()
    }

    sequence: "Escape"
    enabled: button.enabled && button.visible
    onActivated: button.clicked()
    onActivatedAmbiguously: handler.select()
}
