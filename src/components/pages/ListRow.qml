import QtQuick
import QtQuick.Templates as T
import Vyn

/// A row of a `RowList`. The list keeps the focus itself, and marks the current row.
T.ItemDelegate {
    id: row

    required property int index
    property RowList owner: ListView.view?.parent as RowList
    /// The row is marked. Rows that are pooled for reuse have the index -1.
    readonly property bool reached: index >= 0 && index === owner?.reached
    /// This is the current row, even if the list has no focus. Only the buttons of this row are tab stops.
    readonly property bool present: index === owner?.current

    width: ListView.view?.width ?? implicitWidth
    hoverEnabled: true
    focusPolicy: Qt.NoFocus
    onReachedChanged: reached && ScreenReader.follow(this)
    onClicked: owner?.touch(index)
    // `ListView` only stops drawing pooled rows, so screen readers would still find them.
    ListView.onPooled: visible = false
    ListView.onReused: visible = true
    Accessible.role: Accessible.ListItem
    Accessible.focusable: true
    Accessible.focused: reached
}
