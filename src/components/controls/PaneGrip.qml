import QtQuick

/// Lies over the line behind a pane, and changes how wide that is. A double click gives it its first width again.
MouseArea {
    id: grip

    required property real least
    required property real first
    required property real most
    /// As the person has drawn it.
    property real wanted: first
    readonly property real paneWidth: Math.max(least, Math.min(wanted, most))
    property real place

    x: paneWidth - 4
    width: 7
    height: parent?.height ?? 0
    cursorShape: Qt.SplitHCursor
    onPressed: mouse => place = mouse.x
    onPositionChanged: mouse => wanted = x + mouse.x - place + 4
    onDoubleClicked: wanted = first
}
