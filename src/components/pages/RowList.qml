import QtQuick
import QtQuick.Templates as T
import Vyn

/// Rows that a person goes through: one stop for the Tab key, in which the arrows move. The next stops are the buttons of
/// the row that the keyboard is at. The rows are a `ListRow` each, or tell by themselves which one is reached.
T.Control {
    id: control

    property alias model: rows.model
    property alias delegate: rows.delegate
    property alias header: rows.header
    property alias footer: rows.footer
    readonly property alias count: rows.count
    /// For what else a list has, such as margins and sections.
    property alias rows: rows
    /// Stands above the rows, and takes the keyboard before them.
    property Item lead: null
    readonly property bool led: lead?.visible ?? false
    /// The chosen row, -1 for none, where the choice goes with the keyboard; else undefined.
    property var selected
    /// The row that the keyboard is at, or was last; -1 for none.
    property int current: -1
    /// The row that is marked; -1 for none.
    readonly property int reached: visualFocus ? current : -1
    /// What an arrow key opens leaves the keyboard here.
    property bool stepping: false
    /// What had the keyboard in a row has gone with it.
    readonly property bool bereft: Window.activeFocusItem === rows

    /// The keys have led to this row.
    signal moved(int row, int modifiers)
    /// A key has pressed this row.
    signal entered(int row)
    /// Up was pressed at the first row.
    signal exited

    function step(offset: int, modifiers: int) {
        const isFirst = lead?.activeFocus || current <= 0;
        if (led && offset < 0 && isFirst)
            return lead.forceActiveFocus(Qt.TabFocusReason);
        // Where no row is marked or chosen, the first key only does that.
        const begins = activeFocus && reached < 0 && !(selected >= 0);
        const from = lead?.activeFocus ? -1 : begins ? current - Math.sign(offset) : current;
        if (count > 0)
            go(Math.max(0, Math.min(from + offset, count - 1)), modifiers);
        if (offset < 0 && isFirst)
            exited();
    }

    function go(row: int, modifiers: int) {
        // First: a screen reader would begin with the row that the keyboard leaves.
        reveal(row);
        forceActiveFocus(Qt.TabFocusReason);
        focusReason = Qt.TabFocusReason;
        stepping = true;
        moved(row, modifiers);
        stepping = false;
    }

    /// From what stands above the rows.
    function enter() {
        if (!(selected >= 0))
            reveal(0);
        forceActiveFocus(Qt.TabFocusReason);
    }

    /// The keyboard goes on from the last row.
    function takeOver() {
        reveal(count - 1);
        forceActiveFocus(Qt.TabFocusReason);
    }

    /// The keyboard is always at a row, if there is one.
    function settle() {
        current = Math.min(visualFocus ? Math.max(current, 0) : current, count - 1);
    }

    function comeBack() {
        if (bereft)
            forceActiveFocus(Qt.OtherFocusReason);
    }

    /// The mouse has pressed it.
    function touch(row: int) {
        current = row;
        if (activeFocus && !Hands.useKeys())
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

    /// With what stands above the first row, and below the last one.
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
    // What has the keyboard stays a stop, or Qt complains.
    focusPolicy: activeFocus || (count > 0 && !led) ? Qt.TabFocus : Qt.NoFocus
    onActiveFocusChanged: {
        if (!activeFocus)
            return;
        // From below the last row, for one.
        if (focusReason === Qt.TabFocusReason || focusReason === Qt.BacktabFocusReason)
            reveal(Math.max(0, current));
        // Keys have chosen what it shows, and go on in it.
        if (Hands.useKeys())
            focusReason = Qt.TabFocusReason;
    }
    onBereftChanged: Qt.callLater(comeBack)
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
    Keys.onReturnPressed: press()
    Keys.onEnterPressed: press()
    Keys.onSpacePressed: press()

    // The keyboard stays at its row when others come, go or move before that. A choice moves by itself.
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
