import QtQuick
import QtQuick.Templates as T
import Vyn

/// A row of a `RowList`, which keeps the keyboard itself and marks the row that it is at.
T.ItemDelegate {
    id: row

    required property int index
    property RowList owner: ListView.view?.parent as RowList
    /// The keyboard is at it. Rows that are kept for later have no place: their index is -1.
    readonly property bool reached: index >= 0 && index === owner?.reached
    /// The keyboard is there, or was last: the Tab key leads to the buttons of this row only.
    readonly property bool present: index === owner?.current

    width: ListView.view?.width ?? implicitWidth
    hoverEnabled: true
    focusPolicy: Qt.NoFocus
    onReachedChanged: reached && ScreenReader.follow(this)
    onClicked: owner?.touch(index)
    // The list only stops drawing rows that it keeps for later: a screen reader would still find them.
    ListView.onPooled: visible = false
    ListView.onReused: visible = true
    Accessible.role: Accessible.ListItem
    Accessible.focusable: true
    Accessible.focused: reached
}
