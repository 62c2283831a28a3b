import QtQuick
import QtQuick.Templates as T
import Vyn

/// Rows of the panel: one stop for the Tab key, in which the arrows move.
T.Control {
    id: control

    property alias model: rows.model
    property alias delegate: rows.delegate
    property alias header: rows.header
    property alias footer: rows.footer
    readonly property alias count: rows.count
    property int current: 0
    /// The row that the keyboard is at; -1 for none.
    readonly property int reached: visualFocus ? Math.min(current, count - 1) : -1

    signal chosen(int row)

    function step(offset: int) {
        current = Math.max(0, Math.min(current + offset, count - 1));
        rows.positionViewAtIndex(current, ListView.Contain);
    }

    focusPolicy: count > 0 ? Qt.TabFocus : Qt.NoFocus
    Accessible.role: Accessible.List
    Keys.onUpPressed: step(-1)
    Keys.onDownPressed: step(1)
    Keys.onPressed: event => {
        const page = Math.max(1, Math.floor(count * rows.height / Math.max(rows.contentHeight, 1)));
        const steps = { [Qt.Key_Home]: -count, [Qt.Key_End]: count, [Qt.Key_PageUp]: -page, [Qt.Key_PageDown]: page };
        event.accepted = event.key in steps;
        if (event.accepted)
            step(steps[event.key]);
    }
    Keys.onReturnPressed: chosen(reached)
    Keys.onEnterPressed: chosen(reached)
    Keys.onSpacePressed: chosen(reached)

    contentItem: ListView {
        id: rows

        clip: true
        bottomMargin: Theme.space14
        spacing: Theme.space2
        keyNavigationEnabled: false
        currentIndex: -1
        boundsBehavior: Flickable.StopAtBounds

        T.ScrollBar.vertical: ScrollBar {}
    }
}
