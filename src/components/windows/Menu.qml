import QtQuick
import QtQuick.Templates as T
import Vyn

/// A menu. `popup()` opens it at the mouse, `openUnder(control)` and `openBeside(control)` at a control.
/// Typing moves to the row that begins with the typed letters.
T.Menu {
    id: menu

    /// The icon of the row that opens this menu as a submenu.
    property string iconName
    /// Aligns the end of the menu with the end of the control, instead of their beginnings.
    property bool endsWithControl: false
    /// The distance between the control and the menu.
    property real gap: 4
    /// The button that has opened the menu, or null.
    property T.Button openedBy: null
    /// Whether the rows leave space for icons and check marks.
    readonly property bool marked: {
        for (let index = 0; index < count; ++index) {
            if (itemAt(index).mark)
                return true;
        }
        return false;
    }
    readonly property real widestRow: {
        let widest = 188;
        for (let index = 0; index < count; ++index)
            widest = Math.max(widest, itemAt(index).implicitWidth);
        return widest;
    }
    /// The mouse has moved since the menu opened or a key was pressed. Until then, a row that appears under
    /// the mouse isn't highlighted, so that the one that was reached by keyboard stays current.
    property bool pointing: false
    readonly property Transition fading: Fade {
        to: 0
    }
    readonly property FocusReturn focusReturn: FocusReturn {
        popup: menu
    }
    readonly property ClosingPopupGuard closingPopupGuard: ClosingPopupGuard {
        popup: menu
    }

    /// Returns the height that the menu will have, because its list only estimates it before it has opened.
    function wholeHeight(): real {
        let height = topPadding + bottomPadding;
        for (let index = 0; index < count; ++index)
            height += itemAt(index).height;
        return height;
    }

    /// Opens the menu below a control, or above it if there is more space.
    function openUnder(control: Item) {
        const height = wholeHeight();
        const place = placeOf(control);
        const below = T.Overlay.overlay.height - place.bottom;
        x = endsWithControl !== mirrored ? place.right - implicitWidth : place.x;
        y = height + gap + 8 > below && place.y > below ? place.y - height - gap : place.bottom + gap;
        open();
    }

    /// Opens the menu at a control, or at the mouse if it is null.
    function openAt(control: Item) {
        if (control)
            openUnder(control);
        else
            popup();
    }

    /// Opens the menu at the side of a control near the bottom of the window.
    function openBeside(control: Item) {
        const place = placeOf(control);
        x = place.right + 8;
        y = place.bottom - wholeHeight();
        open();
    }

    /// Returns the control's place in the window. The menu doesn't follow the control, because the person is
    /// already moving the mouse to a row.
    function placeOf(control: Item): rect {
        openedBy = control as T.Button;
        parent = control;
        const window = T.Overlay.overlay;
        parent = window;
        return control.mapToItem(window, Qt.rect(0, 0, control.width, control.height));
    }

    /// Moves to the first row that begins with this text. Searches from the row `from` on, in steps of 1 or
    /// -1, and continues at the other end. Returns false if there is none.
    function go(from: int, step: int, beginning: string): bool {
        pointing = false;
        // If the list only noticed new rows later, it would move the focus to the first one.
        list.forceLayout();
        for (let passed = 0; passed < count; ++passed) {
            const item = itemAt((from + passed * step + count) % count);
            if (item.visible && item.activeFocusOnTab && item.enabled && item.text.toLocaleLowerCase().startsWith(beginning)) {
                item.forceActiveFocus(Qt.TabFocusReason);
                return true;
            }
        }
        return false;
    }

    /// Adds to the text that is being typed, and moves to the row that begins with it. Returns false for a
    /// space at the beginning.
    function type(text: string): bool {
        if (text === " " && list.typed === "")
            return false;
        list.typed += text.toLocaleLowerCase();
        forgetting.restart();
        // Repeating a letter moves to the next row that begins with it.
        const first = list.typed.charAt(0);
        const repeated = list.typed === first.repeat(list.typed.length);
        if (!go(Math.max(currentIndex + (repeated ? 1 : 0), 0), 1, repeated ? first : list.typed)) {
            // Select no row, so that Return doesn't trigger the wrong one.
            currentIndex = -1;
            list.forceActiveFocus();
        }
        return true;
    }

    implicitWidth: contentWidth + leftPadding + rightPadding
    implicitHeight: contentHeight + topPadding + bottomPadding
    contentWidth: widestRow
    padding: 6
    margins: 8
    // Qt regards the whole window as available, including the transparent margin around the content.
    rightMargin: 8 + 2 * ((parent?.Window.window as AppWindow)?.margin ?? 0)
    bottomMargin: rightMargin
    overlap: -2
    cascade: true
    // Modal, so that a click outside only closes the menu. Submenus leave the first menu usable.
    modal: !(parent instanceof T.MenuItem)
    onAboutToShow: {
        pointing = false;
        mouse.isKnown = false;
    }
    delegate: MenuItem {
        icon.name: (subMenu as Menu)?.iconName ?? ""
    }

    contentItem: ListView {
        id: list

        property string typed
        readonly property int edge: interactive ? 20 : 0

        focus: true
        implicitHeight: contentHeight
        model: menu.contentModel
        currentIndex: menu.currentIndex
        interactive: contentHeight > height
        clip: interactive
        keyNavigationEnabled: false
        boundsBehavior: Flickable.StopAtBounds
        highlightMoveDuration: 0
        // Otherwise, screen readers regard the list as a part of the page below it.
        Accessible.role: Accessible.PopupMenu
        Accessible.name: menu.title || ScreenReader.nameOf(menu.openedBy)
        highlightRangeMode: ListView.ApplyRange
        preferredHighlightBegin: edge
        preferredHighlightEnd: height - edge

        T.ScrollBar.vertical: ScrollBar {}

        MenuEdge {
            parent: list
            height: list.edge
            turn: -90
            visible: !list.atYBeginning
        }

        MenuEdge {
            parent: list
            y: list.height - height
            height: list.edge
            turn: 90
            visible: !list.atYEnd
        }

        Keys.onDownPressed: menu.go(menu.currentIndex + 1, 1, "")
        Keys.onUpPressed: menu.go(Math.max(menu.currentIndex, 0) - 1, -1, "")
        Keys.onPressed: event => {
            if (event.key === Qt.Key_Home)
                event.accepted = menu.go(0, 1, "");
            else if (event.key === Qt.Key_End)
                event.accepted = menu.go(menu.count - 1, -1, "");
            if (event.accepted || event.text <= " " || event.modifiers & (Qt.ControlModifier | Qt.AltModifier))
                return;
            event.accepted = menu.type(event.text);
        }

        HoverHandler {
            id: mouse

            property bool isKnown: false
            property point place

            onPointChanged: {
                const now = point.scenePosition;
                if (isKnown && (now.x !== place.x || now.y !== place.y))
                    menu.pointing = true;
                isKnown = true;
                place = now;
            }
        }

        Timer {
            id: forgetting

            interval: 1000
            onTriggered: list.typed = ""
        }
    }

    background: Surface {
        material: Surface.Menu
    }

    enter: Fade {
        to: 1
    }

    // A submenu closes without an animation, so that the next Escape closes the first menu.
    exit: modal ? fading : null

    T.Overlay.modal: Scrim {}
}
