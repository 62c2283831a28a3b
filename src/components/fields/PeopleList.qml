import QtQuick
import QtQuick.Templates as T
import Vyn

/// The rows of a `PeoplePicker`.
ListView {
    id: list

    /// How a selected person is marked: by a ring at the end of the row, by a box before the picture or, if
    /// only one person can be selected, by the colour of the row.
    enum Mark { Ring, Box, Plate }

    property int mark: PeopleList.Ring

    signal toggled(string key)
    /// Emitted when a key moves further than to the next row.
    signal stepping

    clip: true
    activeFocusOnTab: count > 0
    keyNavigationEnabled: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    Accessible.role: Accessible.List

    Keys.forwardTo: RowKeys {
        view: list
        onStepped: offset => {
            list.stepping();
            list.currentIndex = Math.max(0, Math.min(list.currentIndex + offset, list.count - 1));
        }
    }

    T.ScrollBar.vertical: ScrollBar {}
}
