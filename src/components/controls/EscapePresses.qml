import QtQuick

/// Lets Escape press a button from wherever the keyboard is in the window.
Shortcut {
    id: shortcut

    required property Item button

    sequence: "Escape"
    enabled: button.enabled && button.visible
    onActivated: button.clicked()
}
