import QtQuick
import Vyn

/// A field that filters a list.
LineInput {
    id: field

    /// The name for screen readers, such as "Search contacts".
    property string scope

    /// The filtered list. It scrolls to its top whenever the search changes.
    property ListView results: null

    /// Smaller, for lists of settings.
    property bool compact: false
    /// The radius of the corners. By default, the ends are semicircles.
    property real radius: height / 2

    function showTop() {
        results.positionViewAtBeginning();
        results.contentY = results.originY - results.topMargin;
    }

    sides: compact ? 10 : 11
    implicitHeight: compact ? 33 : 38
    iconSize: compact ? 16 : 18
    iconGap: 6
    iconName: "magnifyingglass"
    placeholderText: qsTr("Search")
    Accessible.name: scope
    Accessible.searchEdit: true
    onWrittenChanged: results && Qt.callLater(showTop)

    background: Rectangle {
        radius: field.radius
        color: Theme.searchFill
        border.width: field.activeFocus ? 2 : 0
        border.color: Theme.fieldFocus
    }
}
