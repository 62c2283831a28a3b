import QtQuick
import Vyn

/// Lets Escape press a button from wherever the keyboard is in the window. Of several each press takes the one that
/// came last.
Shortcut {
    id: shortcut

    required property Item button
    readonly property EscapeTurn turn: EscapeTurn {
        place: shortcut.button
        waits: shortcut.enabled
        onCame: shortcut.button.clicked()
    }

    sequence: "Escape"
    enabled: button.enabled && button.visible
    onActivated: button.clicked()
    onActivatedAmbiguously: turn.give()
}
