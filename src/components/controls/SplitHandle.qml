import QtQuick

/// The handle at the edge of a pane, which changes its width. A double click restores the initial one.
MouseArea {
    id: grip

    required property real minimum
    required property real first
    required property real maximum
    /// The width that the person has chosen by dragging.
    property real wanted: first
    readonly property real paneWidth: Math.max(minimum, Math.min(wanted, maximum))
    property real place

    x: paneWidth - 4
    width: 7
    height: parent?.height ?? 0
    cursorShape: Qt.SplitHCursor
    onPressed: mouse => place = mouse.x
    onPositionChanged: mouse => wanted = x + mouse.x - place + 4
    onDoubleClicked: wanted = first
}
