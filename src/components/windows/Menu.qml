import QtQuick
import QtQuick.Templates as T
import Vyn

/// A list of things to do. `popup()` opens it at the mouse, `openUnder(control)` and `openBeside(control)` at a
/// control. Letters lead to the row that begins with them.
T.Menu {
    id: menu

    /// Of the row that opens this menu from another one.
    property string iconName
    /// Under a control it ends where the control ends, instead of beginning where it begins.
    property bool endsWithControl: false
    /// Between the control and the menu.
    property real gap: 4
    /// The button that has opened it; null for none.
    property T.Button openedBy: null
    /// Whether the rows keep room for icons and check marks.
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
    /// The mouse has moved since the menu opened or a key was pressed. While it lies still, the row that comes to lie
    /// under it doesn't take the place that the keyboard has reached.
    property bool pointing: false
    readonly property Transition fading: Fade {
        to: 0
    }
    readonly property FocusReturn focusReturn: FocusReturn {
        popup: menu
    }
    readonly property LeavingCover leavingCover: LeavingCover {
        popup: menu
    }

    /// How high it will be: before it has opened, its list only guesses.
    function wholeHeight(): real {
        let height = topPadding + bottomPadding;
        for (let index = 0; index < count; ++index)
            height += itemAt(index).height;
        return height;
    }

    /// Below the control, or above it where there is more room.
    function openUnder(control: Item) {
        const height = wholeHeight();
        const place = placeOf(control);
        const below = T.Overlay.overlay.height - place.bottom;
        x = endsWithControl !== mirrored ? place.right - implicitWidth : place.x;
        y = height + gap + 8 > below && place.y > below ? place.y - height - gap : place.bottom + gap;
        open();
    }

    /// Under that control, or at the mouse for none.
    function openAt(control: Item) {
        if (control)
            openUnder(control);
        else
            popup();
    }

    /// At the end of a control that stands low in the window.
    function openBeside(control: Item) {
        const place = placeOf(control);
        x = place.right + 8;
        y = place.bottom - wholeHeight();
        open();
    }

    /// In the window. The menu stays there when the control moves on: the mouse is on its way to a row.
    function placeOf(control: Item): rect {
        openedBy = control as T.Button;
        parent = control;
        const window = T.Overlay.overlay;
        parent = window;
        return control.mapToItem(window, Qt.rect(0, 0, control.width, control.height));
    }

    /// Goes on from a row, in steps of 1 or -1, to the next one that begins like this, past the end too. False where
    /// none does.
    function go(from: int, step: int, beginning: string): bool {
        pointing = false;
        // Rows that the list hasn't heard of yet would take the keyboard to the first one.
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

    /// Adds to the name that is being typed. A space only belongs to one that has begun.
    function type(text: string): bool {
        if (text === " " && list.typed === "")
            return false;
        list.typed += text.toLocaleLowerCase();
        forgetting.restart();
        // The same letter again leads to the next row with it.
        const first = list.typed.charAt(0);
        const repeated = list.typed === first.repeat(list.typed.length);
        if (!go(Math.max(currentIndex + (repeated ? 1 : 0), 0), 1, repeated ? first : list.typed)) {
            // Return does nothing then, rather than something else.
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
    // Qt takes the whole window for the room that there is, with what is clear around the content.
    rightMargin: 8 + 2 * ((parent?.Window.window as AppWindow)?.margin ?? 0)
    bottomMargin: rightMargin
    overlap: -2
    cascade: true
    // A click outside only closes the menu. Under a second menu the first one stays within reach.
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
        // Else readers take it for the page below.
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

    // A second menu goes at once: the next Escape is for the first one.
    exit: modal ? fading : null

    T.Overlay.modal: Scrim {}
}
