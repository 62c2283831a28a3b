import QtQuick
import QtQuick.Templates as T
import Vyn

/// A small page with an arrow that points to a control. `openAt(control)` opens it above or below the
/// control, `openBeside(control)` at its side.
T.Popup {
    id: popover

    readonly property FocusReturn focusReturn: FocusReturn {
        popup: popover
    }
    readonly property ClosingPopupGuard closingPopupGuard: ClosingPopupGuard {
        popup: popover
    }
    readonly property SpokenTitle spokenTitle: SpokenTitle {
        page: popover
        opener: popover.control
    }
    property bool beside: false
    /// The centre of the arrow's base on the popover's edge, and the arrow's rotation. At 0°, it points up.
    property point arrow
    property int arrowTurn: 0
    /// There isn't enough space beside the control, so the popover covers it.
    property bool covers: false

    /// The item that has opened the popover.
    property Item control: null
    /// The control's place in the window when the popover was placed. The popover doesn't follow the control,
    /// because the person is already moving the mouse to it.
    property rect origin
    /// The control has moved, so the arrow would point to something else.
    property bool controlHasMoved: false
    readonly property Connections frames: Connections {
        target: popover.visible ? popover.contentItem.Window.window : null

        function onAfterAnimating() {
            const now = popover.control?.mapToItem(popover.parent, 0, 0);
            popover.controlHasMoved = !now || Math.abs(now.x - popover.origin.x) + Math.abs(now.y - popover.origin.y) > 4;
        }
    }
    readonly property size room: Qt.size(T.Overlay.overlay?.width ?? 0, T.Overlay.overlay?.height ?? 0)

    function openAt(opener: Item) {
        beside = false;
        openFrom(opener);
    }

    function openBeside(opener: Item) {
        beside = true;
        openFrom(opener);
    }

    function openFrom(opener: Item) {
        control = opener;
        parent = opener;
        parent = T.Overlay.overlay;
        locate();
        open();
    }

    function locate() {
        if (control)
            origin = control.mapToItem(parent, Qt.rect(0, 0, control.width, control.height));
        place();
    }

    /// Centres the popover on the control, as far as the window allows.
    function place() {
        beside ? placeBeside() : placeAt();
    }

    function placeBeside() {
        const middle = origin.y + origin.height / 2;
        const after = room.width - origin.right;
        const before = mirrored ? width + 20 <= origin.x || origin.x > after : width + 20 > after && origin.x > after;
        const top = Math.round(Math.max(8, Math.min(middle - height / 2, room.height - height - 8)));
        x = before ? origin.x - width - 14 : origin.right + 14;
        y = top;
        arrow = Qt.point(before ? width : 0, Math.max(24, Math.min(middle - top, height - 24)));
        arrowTurn = before ? 90 : -90;
    }

    function placeAt() {
        const middle = origin.x + origin.width / 2;
        const below = room.height - origin.bottom;
        const above = height + 20 > below && origin.y > below;
        const wanted = above ? origin.y - height - 12 : origin.bottom + 12;
        const left = Math.round(Math.max(8, Math.min(middle - width / 2, room.width - width - 8)));
        const top = Math.round(Math.max(8, Math.min(wanted, room.height - height - 8)));
        x = left;
        y = top;
        covers = above ? top + height > origin.y : top < origin.bottom;
        arrow = Qt.point(Math.max(24, Math.min(middle - left, width - 24)), above ? height : 0);
        arrowTurn = above ? 180 : 0;
    }

    // Set the size explicitly. Otherwise, Qt shrinks a popover that extends beyond the window. It would then
    // move, regain its size and return, forever.
    width: Math.min(implicitWidth, (T.Overlay.overlay?.width ?? Infinity) - 16)
    height: Math.min(implicitHeight, (T.Overlay.overlay?.height ?? Infinity) - 16)
    implicitWidth: contentWidth + leftPadding + rightPadding
    implicitHeight: contentHeight + topPadding + bottomPadding
    padding: 18
    focus: true
    // Modal, so that a click outside only closes the popover.
    modal: true
    onWidthChanged: visible && place()
    onHeightChanged: visible && place()
    // Wait until the control has been laid out for the new size.
    onRoomChanged: visible && Qt.callLater(popover.locate)

    background: Surface {
        material: Surface.Popover

        PopoverArrow {
            visible: !popover.covers && !popover.controlHasMoved
            foot: popover.arrow
            turn: popover.arrowTurn
        }
    }

    enter: Fade {
        to: 1
    }

    exit: Fade {
        to: 0
    }

    T.Overlay.modal: Scrim {}
}
