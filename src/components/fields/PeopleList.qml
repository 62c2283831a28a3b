import QtQuick
import QtQuick.Templates as T
import Vyn

/// The rows of a `PeoplePicker`.
ListView {
    id: list

    /// Boxes before the pictures in place of rings at the end.
    property bool boxed: false

    signal toggled(string key)

    clip: true
    activeFocusOnTab: count > 0
    keyNavigationEnabled: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    Accessible.role: Accessible.List

    T.ScrollBar.vertical: ScrollBar {}
}
