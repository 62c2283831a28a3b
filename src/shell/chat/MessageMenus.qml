import QtQuick
import QtQuick.Templates as T
import Vyn

/// The context menus of messages, and the pages that they open.
MessagePages {
    id: pages

    required property MessageList list
    readonly property alias menu: about
    readonly property alias tickle: nudge
    /// The message whose menu is open, or empty.
    readonly property string marked: shown ? messageId : ""
    property Menu shown: null
    /// The menu was opened with the keyboard.
    property bool keyed: false
    /// The direction of a running page scroll: 1 for down, -1 for up, otherwise 0.
    property int turning: 0
    readonly property bool still: !list.scrolling

    onStillChanged: still && followPage()

    function take(from: Item, attachment: int) {
        // Cancel a pending click on another sender.
        firstClick.stop();
        row = from;
        about.attachment = attachment;
        const focused = Window.activeFocusItem;
        about.selected = rowOf(focused) === from ? focused.selectedText ?? "" : "";
        messageId = from.messageId;
    }

    /// Opens a page about the message in this row.
    function openFor(from: Item, page: string, values: var) {
        take(from, -1);
        open(page, values);
    }

    /// A click on a sender's picture opens their profile, and a double click nudges them. If they can be
    /// nudged, the profile has to wait for the double-click interval.
    function senderClicked(row: Item, again: bool) {
        const nudges = again && firstClick.running;
        take(row, -1);
        if (nudges)
            nudge.send();
        else if (!again && nudge.possible())
            firstClick.restart();
        else if (!again)
            open("ProfilePage", {});
    }

    function rowOf(item: Item): Item {
        while (item && !(item as MessageBubble))
            item = item.parent;
        return item;
    }

    /// Returns null if the message is too far away to have a row.
    function rowWith(message: string): Item {
        const rows = list.children[0].children;
        for (let index = 0; index < rows.length; ++index) {
            const row = rows[index] as MessageBubble;
            if (row?.visible && row.messageId === message)
                return row;
        }
        return null;
    }

    /// Handles keys while a message has the focus: the keys that open its menu, and those that move the focus
    /// to another message.
    function pressed(event: var) {
        const focused = Window.activeFocusItem;
        const row = rowOf(focused);
        if (!row)
            return;
        const onRow = row.stop === focused;
        event.accepted = true;
        if (enabled && (event.key === Qt.Key_Menu || (onRow && [Qt.Key_Return, Qt.Key_Enter, Qt.Key_Space].includes(event.key))))
            openMenu(row, onRow ? null : focused);
        else if (!event.modifiers && [Qt.Key_Home, Qt.Key_PageUp, Qt.Key_End, Qt.Key_PageDown].includes(event.key))
            turn(event.key);
        else
            event.accepted = !event.modifiers && [Qt.Key_Up, Qt.Key_Down].includes(event.key) && go(row, event.key === Qt.Key_Down);
    }

    /// Scrolls by a page or to an end. Afterwards, the focus moves to the first or last visible message.
    function turn(key: int) {
        list.scrollByKey(key);
        // Instead of scrolling, the End key may also load the newest messages.
        turning = !list.scrolling ? 0 : key === Qt.Key_End || key === Qt.Key_PageDown ? 1 : -1;
    }

    function followPage() {
        const way = turning;
        turning = 0;
        if (way === 0 || !rowOf(Window.activeFocusItem))
            return;
        const end = list.height - list.bottomEdge;
        const rows = Array.from(list.children[0].children).filter(row => row.visible && row as MessageBubble).map(row => {
            const top = row.mapToItem(list, 0, 0).y;
            return { row: row, top: top, bottom: top + row.height };
        }).filter(place => place.bottom > list.topEdge && place.top < end);
        // Prefer messages that are completely visible. There may be none, because a message can be longer than
        // the view.
        const whole = rows.filter(place => place.top >= list.topEdge && place.bottom <= end);
        const next = (whole.length > 0 ? whole : rows).sort((one, other) => (other.top - one.top) * way)[0];
        if (next)
            list.focusInPlace(next.row.stop);
    }

    /// Opens the menu below a control in the row, or next to the message. It contains the same entries as a
    /// right click there.
    function openMenu(row: Item, control: Item) {
        take(row, -1);
        keyed = true;
        const part = control ?? mainPart();
        mouse.findMessage(list, part.mapToItem(list, part.width / 2, part.height / 2));
        about.attachment = mouse.attachment;
        const menu = menuThere();
        if (control)
            menu?.openUnder(control);
        else
            showMenu(menu, part.mapToItem(pages, 0, part.height / 2));
    }

    /// Opens the menu next to the message, as close to the point as possible without covering the message.
    function showMenu(menu: Menu, point: point) {
        if (!menu)
            return;
        const part = mainPart();
        const message = part.mapToItem(pages, 0, 0, part.width, part.height);
        const all = T.Overlay.overlay;
        const window = mapFromItem(all, 0, 0, all.width, all.height);
        const width = menu.implicitWidth;
        const height = menu.wholeHeight();
        const free = [
            { x: point.x, y: message.bottom + 4, way: message.bottom - point.y },
            { x: point.x, y: message.top - 4 - height, way: point.y - message.top },
            { x: message.right + 8, y: point.y, way: message.right - point.x },
            { x: message.left - 8 - width, y: point.y, way: point.x - message.left }
        ].filter(place => {
            const beside = place.y === point.y;
            const start = beside ? place.x - window.left : place.y - window.top;
            const room = beside ? window.width - width : window.height - height;
            return start >= menu.margins && start <= room - menu.margins;
        });
        const best = free.sort((one, other) => Math.abs(one.way) - Math.abs(other.way))[0] ?? point;
        menu.popup(pages, best.x, best.y);
    }

    /// Creates the menu of the sender or of the message. Returns null if it would be empty.
    function menuThere(): Menu {
        const view = mouse.sender && nudge.possible() ? "SenderMenu.qml" : "MessageActionMenu.qml";
        const made = Qt.createComponent(view).createObject(pages, { pages: pages });
        if (made.count === 0) {
            made.destroy();
            return null;
        }
        shown = made;
        return made;
    }

    /// Moves the focus to the next or previous message. Returns false at the end.
    function go(from: Item, down: bool): bool {
        let next = from.stop.nextItemInFocusChain(down);
        for (let passed = 0; passed < 100 && next !== from.stop; ++passed) {
            const row = rowOf(next);
            if (row?.stop === next) {
                // The focus chain wraps around at the end. Don't follow it there.
                if (down === row.y > from.y)
                    next.forceActiveFocus(Qt.TabFocusReason);
                return down === row.y > from.y;
            }
            next = next.nextItemInFocusChain(down);
        }
        return false;
    }

    MessageMenu {
        id: about

        conversation: pages.conversation
        messageId: pages.messageId
        onPageWanted: (page, values) => pages.open(page, values)
    }

    TickleModel {
        id: nudge

        conversation: pages.conversation
        messageId: pages.messageId
        onSent: (message, name, tickle) => {
            const row = pages.rowWith(message);
            if (row)
                pages.open("TicklePage", { model: nudge, name: name, tickle: tickle, sender: row.sender });
        }
    }

    Timer {
        id: firstClick

        interval: Qt.styleHints.mouseDoubleClickInterval
        onTriggered: pages.open("ProfilePage", {})
    }

    MessageUnderMouse {
        id: mouse
    }

    MouseArea {
        id: area

        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onPressed: event => mouse.findMessage(pages.list, mapToItem(pages.list, event.x, event.y))
        onClicked: event => {
            const row = mouse.bubble as MessageBubble;
            if (!row)
                return;
            pages.take(row, mouse.attachment);
            pages.keyed = false;
            pages.showMenu(pages.menuThere(), Qt.point(event.x, event.y));
        }
    }
}
