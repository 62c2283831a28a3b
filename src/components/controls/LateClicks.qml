import QtQuick

/// Lies over what comes by itself, for a moment: clicks that were meant for what was there before don't reach it.
MouseArea {
    /// Something has come whenever this changes.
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
