import QtQuick

/// Covers content that has changed on its own, and ignores clicks on it for a moment, because they were meant
/// for what was there before.
MouseArea {
    /// Clicks are ignored for a moment whenever this changes.
    property bool change: false

    function begin() {
        moment.restart();
    }

    anchors.fill: parent
    visible: moment.running
    onChangeChanged: begin()

    Timer {
        id: moment

        interval: 900
    }
}
