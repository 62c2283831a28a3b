import QtQuick
import Vyn

/// A field that filters a list.
LineInput {
    id: field

    /// What is searched, for a screen reader.
    property string scope

    /// The list that it filters: it is seen from its top again whenever something else is searched.
    property ListView results: null

    /// As in a list of settings.
    property bool compact: false
    /// Of its corners; round at its ends unless told otherwise.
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
