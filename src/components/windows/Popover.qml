import QtQuick
import QtQuick.Templates as T
import Vyn

/// A small page that belongs to a control: `openAt(control)` opens it above or below, `openBeside(control)` beside
/// it, with an arrow that points to the control.
T.Popup {
    id: popover

    readonly property FocusReturn focusReturn: FocusReturn {
        popup: popover
    }
    readonly property LeavingCover leavingCover: LeavingCover {
        popup: popover
    }
    readonly property SpokenTitle spokenTitle: SpokenTitle {
        page: popover
    }
    property bool beside: false
    /// The middle of the arrow's foot on the edge of the plate, and its turn from one that points up.
    property point arrow
    property int arrowTurn: 0
    /// The page has no room above or below the control.
    property bool covers: false

    function openAt(control: Item) {
        parent = control;
        beside = false;
        place();
        open();
    }

    function openBeside(control: Item) {
        parent = control;
        beside = true;
        place();
        open();
    }

    /// Centred on the control, as far as the window allows.
    function place() {
        beside ? placeBeside() : placeAt();
    }

    function placeBeside() {
        const window = T.Overlay.overlay;
        const middle = parent.mapToItem(window, Qt.point(0, parent.height / 2));
        const top = Math.round(Math.max(8, Math.min(middle.y - height / 2, window.height - height - 8)));
        const after = window.width - middle.x - parent.width;
        const before = parent.LayoutMirroring.enabled ? width + 20 <= middle.x || middle.x > after : width + 20 > after && middle.x > after;
        x = before ? -width - 14 : parent.width + 14;
        y = parent.height / 2 - middle.y + top;
        arrow = Qt.point(before ? width : 0, Math.max(24, Math.min(middle.y - top, height - 24)));
        arrowTurn = before ? 90 : -90;
    }

    function placeAt() {
        const window = T.Overlay.overlay;
        const middle = parent.mapToItem(window, Qt.point(parent.width / 2, 0));
        const left = Math.round(Math.max(8, Math.min(middle.x - width / 2, window.width - width - 8)));
        const below = window.height - middle.y - parent.height;
        const above = height + 20 > below && middle.y > below;
        x = parent.width / 2 - middle.x + left;
        const wanted = above ? middle.y - height - 12 : middle.y + parent.height + 12;
        const top = Math.round(Math.max(8, Math.min(wanted, window.height - height - 8)));
        y = top - middle.y;
        covers = above ? top + height > middle.y : top < middle.y + parent.height;
        arrow = Qt.point(Math.max(24, Math.min(middle.x - left, width - 24)), above ? height : 0);
        arrowTurn = above ? 180 : 0;
    }

    // Sizes of their own, or Qt would cut what reaches out of the window. The page would then find another place, be
    // whole again there and return, for ever.
    width: Math.min(implicitWidth, (T.Overlay.overlay?.width ?? Infinity) - 16)
    height: Math.min(implicitHeight, (T.Overlay.overlay?.height ?? Infinity) - 16)
    implicitWidth: contentWidth + leftPadding + rightPadding
    implicitHeight: contentHeight + topPadding + bottomPadding
    padding: 18
    focus: true
    // A click outside only closes the popover.
    modal: true
    onWidthChanged: visible && place()
    onHeightChanged: visible && place()

    background: Surface {
        material: Surface.Popover

        PopoverArrow {
            visible: !popover.covers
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
