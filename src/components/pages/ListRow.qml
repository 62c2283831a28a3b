import QtQuick
import QtQuick.Templates as T
import Vyn

/// A row of a list that keeps the keyboard itself and marks the row that it is at.
T.ItemDelegate {
    /// The keyboard is at it.
    property bool reached: false

    hoverEnabled: true
    focusPolicy: Qt.NoFocus
    onReachedChanged: reached && ScreenReader.follow(this)
    // The list only stops drawing rows that it keeps for later: a screen reader would still find them.
    ListView.onPooled: visible = false
    ListView.onReused: visible = true
    Accessible.role: Accessible.ListItem
    Accessible.focusable: true
    Accessible.focused: reached
}
