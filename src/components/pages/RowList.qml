import QtQuick
import QtQuick.Templates as T
import Vyn

/// The rows of a panel: one stop for the Tab key, in which the arrows move.
T.Control {
    id: control

    property alias model: rows.model
    property alias delegate: rows.delegate
    property alias header: rows.header
    readonly property alias headerItem: rows.headerItem
    property alias footer: rows.footer
    readonly property alias count: rows.count
    /// Stands above the rows, and takes the keyboard before them.
    property Item lead: null
    readonly property bool led: lead?.visible ?? false
    property int current: 0
    /// The row that the keyboard is at; -1 for none.
    readonly property int reached: visualFocus ? Math.min(current, count - 1) : -1

    signal chosen(int row)

    function step(offset: int) {
        if (led && offset < 0 && (!activeFocus || current === 0))
            return lead.forceActiveFocus(Qt.TabFocusReason);
        const from = activeFocus ? current : -1;
        forceActiveFocus(Qt.TabFocusReason);
        focusReason = Qt.TabFocusReason;
        reveal(Math.max(0, Math.min(from + offset, count - 1)));
    }

    /// The keyboard goes on from the last row.
    function takeOver() {
        forceActiveFocus(Qt.TabFocusReason);
        reveal(count - 1);
    }

    function rowAt(row: int): Item {
        return rows.itemAtIndex(row);
    }

    /// With what stands above the first row, and below the last one.
    function reveal(row: int) {
        current = row;
        if (row === 0)
            rows.positionViewAtBeginning();
        else if (row === count - 1)
            rows.positionViewAtEnd();
        else
            rows.positionViewAtIndex(row, ListView.Contain);
    }

    spacing: Theme.space2
    // What has the keyboard stays a stop, or Qt complains.
    focusPolicy: activeFocus || (count > 0 && !led) ? Qt.TabFocus : Qt.NoFocus
    Accessible.ignored: true
    Keys.onTabPressed: event => {
        event.accepted = led;
        if (led)
            lead.nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason);
    }
    Keys.onBacktabPressed: event => {
        event.accepted = led;
        if (led)
            lead.forceActiveFocus(Qt.BacktabFocusReason);
    }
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

    // The keyboard stays at its row when others come or go before that.
    Connections {
        target: control.visualFocus ? rows.model : null

        function onRowsInserted(parent: var, first: int, last: int) {
            if (first <= control.current)
                control.current += last - first + 1;
        }

        function onRowsRemoved(parent: var, first: int, last: int) {
            if (first < control.current)
                control.current -= Math.min(last + 1, control.current) - first;
        }
    }

    contentItem: ListView {
        id: rows

        clip: true
        spacing: control.spacing
        keyNavigationEnabled: false
        currentIndex: -1
        boundsBehavior: Flickable.StopAtBounds
        // Qt 6.4 gives a control no other role than its own.
        Accessible.role: Accessible.List
        Accessible.name: control.Accessible.name

        T.ScrollBar.vertical: ScrollBar {}

        // What comes above the first row would else stand out of sight.
        Connections {
            target: rows.headerItem

            function onHeightChanged() {
                if (rows.contentY <= 0)
                    rows.positionViewAtBeginning();
            }
        }
    }
}
