import QtQuick
import Vyn

/// The rows of a `PeoplePicker`.
RowList {
    /// How a selected person is marked: by a ring at the end of the row, by a box before the picture or, if
    /// only one person can be selected, by the colour of the row.
    enum Mark { Ring, Box, Plate }

    property int mark: PeopleList.Ring

    signal toggled(string key)

    spacing: 0
    pressedByReturn: false
}
