import QtQuick
import QtQuick.Templates as T
import Vyn

/// A list whose rows can be reached by keyboard. It is a single tab stop, in which the arrow keys move. The
/// next tab stops are the buttons of the current row. Each row is a `ListRow`, or shows in its own way that
/// it is `reached`.
T.Control {
    id: control

    property alias model: rows.model
    property alias delegate: rows.delegate
    property alias header: rows.header
    property alias footer: rows.footer
    readonly property alias count: rows.count
    /// For other properties of the list, such as margins and sections.
    property alias rows: rows
    /// An item above the rows that gets the focus before them.
    property Item lead: null
    readonly property bool led: lead?.visible ?? false
    /// The selected row or -1, if the selection follows the keyboard. Otherwise undefined.
    property var selected
    /// The row that has the focus, or had it last, or -1.
    property int current: -1
    /// The row that is marked as focused, or -1.
    readonly property int reached: visualFocus ? current : -1
    /// Return presses the current row, as Space does. Otherwise, the page handles it.
    property bool pressedByReturn: true
    /// Set while a key moves to another row. Views that open for that row must not take the focus.
    property bool stepping: false
    /// The focused item in a row was removed together with its row.
    readonly property bool focusedItemRemoved: Window.activeFocusItem === rows

    /// Emitted when a key has moved to this row.
    signal moved(int row, int modifiers)
    /// Emitted when a key has pressed this row.
    signal entered(int row)
    /// Emitted when Up is pressed in the first row.
    signal exited

    function step(offset: int, modifiers: int) {
        const isFirst = lead?.activeFocus || current <= 0;
        if (led && offset < 0 && isFirst)
            return lead.forceActiveFocus(Qt.TabFocusReason);
        // If no row is marked or selected, the first key press only marks one.
        const begins = activeFocus && reached < 0 && !(selected >= 0);
        const from = lead?.activeFocus ? -1 : begins ? current - Math.sign(offset) : current;
        if (count > 0)
            go(Math.max(0, Math.min(from + offset, count - 1)), modifiers);
        if (offset === -1 && isFirst)
            exited();
    }

    function go(row: int, modifiers: int) {
        // Change the current row first. Otherwise, a screen reader begins with the previous one.
        reveal(row);
        forceActiveFocus(Qt.TabFocusReason);
        focusReason = Qt.TabFocusReason;
        stepping = true;
        moved(row, modifiers);
        stepping = false;
    }

    /// Moves the focus from the item above the rows to the list.
    function enter() {
        if (!(selected >= 0))
            reveal(0);
        forceActiveFocus(Qt.TabFocusReason);
    }

    /// Moves the focus to the last row.
    function takeOver() {
        reveal(count - 1);
        forceActiveFocus(Qt.TabFocusReason);
    }

    /// If the list has the focus, makes sure that one of its rows has it, too.
    function settle() {
        current = Math.min(visualFocus ? Math.max(current, 0) : current, count - 1);
    }

    function restoreFocus() {
        if (focusedItemRemoved)
            forceActiveFocus(Qt.OtherFocusReason);
    }

    /// Called when a row was clicked.
    function touch(row: int) {
        current = row;
        if (activeFocus && !UserInput.usesKeyboard())
            focusReason = Qt.MouseFocusReason;
    }

    function press() {
        const row = reached < 0 ? selected ?? -1 : reached;
        if (row < 0)
            return;
        reveal(row);
        const pressed = rows.itemAtIndex(row);
        if (!pressed.enabled)
            return;
        pressed.clicked();
        entered(row);
    }

    function pressByReturn(event: KeyEvent) {
        event.accepted = pressedByReturn;
        if (pressedByReturn)
            press();
    }

    /// Makes a row the current one, and scrolls to it. The first row is shown with the header above it, the
    /// last one with the footer.
    function reveal(row: int) {
        current = Math.min(row, count - 1);
        if (row === 0) {
            rows.positionViewAtBeginning();
            rows.contentY = rows.originY - rows.topMargin;
        } else if (row === count - 1) {
            rows.positionViewAtEnd();
        } else {
            rows.positionViewAtIndex(row, ListView.Contain);
        }
    }

    spacing: Theme.space2
    // The focused item has to remain a tab stop, because Qt prints a warning otherwise.
    focusPolicy: activeFocus || (count > 0 && !led) ? Qt.TabFocus : Qt.NoFocus
    onActiveFocusChanged: {
        if (!activeFocus)
            return;
        // Show the current row, for example if the focus comes back from below the last one.
        if (focusReason === Qt.TabFocusReason || focusReason === Qt.BacktabFocusReason)
            reveal(Math.max(0, current));
        // If the list was opened by keyboard, mark the current row.
        if (UserInput.usesKeyboard())
            focusReason = Qt.TabFocusReason;
    }
    onFocusedItemRemovedChanged: Qt.callLater(restoreFocus)
    onSelectedChanged: current = selected >= 0 ? selected : current
    onVisualFocusChanged: settle()
    onCountChanged: settle()
    Accessible.ignored: true
    Keys.onTabPressed: event => {
        event.accepted = led;
        if (led)
            lead.nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason);
        else
            TabOrder.put(rows.itemAtIndex(current), rows.footerItem);
    }
    Keys.onBacktabPressed: event => {
        event.accepted = led;
        if (led)
            lead.forceActiveFocus(Qt.BacktabFocusReason);
    }
    Keys.forwardTo: RowKeys {
        view: rows
        onStepped: (offset, modifiers) => control.step(offset, modifiers)
    }
    Keys.onUpPressed: event => step(-1, event.modifiers)
    Keys.onDownPressed: event => step(1, event.modifiers)
    Keys.onMenuPressed: {
        const row = rows.itemAtIndex(reached);
        row?.menuWanted?.(row);
    }
    Keys.onReturnPressed: event => pressByReturn(event)
    Keys.onEnterPressed: event => pressByReturn(event)
    Keys.onSpacePressed: press()

    // Keep the same row current when others change before it. The owner of the list updates a selection.
    Connections {
        target: control.current >= 0 && !(control.selected >= 0) ? rows.model : null

        function onRowsInserted(parent: var, first: int, last: int) {
            if (first <= control.current)
                control.current += last - first + 1;
        }

        function onRowsRemoved(parent: var, first: int, last: int) {
            if (first < control.current)
                control.current -= Math.min(last + 1, control.current) - first;
        }

        function onRowsMoved(parent: var, first: int, last: int, target: var, to: int) {
            const size = last - first + 1;
            if (first <= control.current && control.current <= last)
                control.current += to > last ? to - last - 1 : to - first;
            else
                control.current += size * ((to <= control.current) - (last < control.current));
        }
    }

    contentItem: ListView {
        id: rows

        clip: true
        spacing: control.spacing
        keyNavigationEnabled: false
        currentIndex: -1
        boundsBehavior: Flickable.StopAtBounds
        // Qt 6.4 ignores `Accessible.role` of a control, so it is set on the list inside.
        Accessible.role: Accessible.List
        Accessible.name: control.Accessible.name

        T.ScrollBar.vertical: ScrollBar {}

        // Otherwise, items that appear in the header would be out of view.
        Connections {
            target: rows.headerItem

            function onHeightChanged() {
                if (rows.contentY <= 0)
                    rows.positionViewAtBeginning();
            }
        }
    }
}
