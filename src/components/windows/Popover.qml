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
        opener: popover.control
    }
    property bool beside: false
    /// The middle of the arrow's foot on the edge of the plate, and its turn from one that points up.
    property point arrow
    property int arrowTurn: 0
    /// The page has no room above or below the control.
    property bool covers: false

    /// What has opened the page.
    property Item control: null
    /// Where that was in the window. The page stays there when the control moves on: the mouse is on its way to it.
    property rect origin
    /// The control is there no longer: the arrow would point to something else.
    property bool strayed: false
    readonly property Connections frames: Connections {
        target: popover.visible ? popover.contentItem.Window.window : null

        function onAfterAnimating() {
            const now = popover.control?.mapToItem(popover.parent, 0, 0);
            popover.strayed = !now || Math.abs(now.x - popover.origin.x) + Math.abs(now.y - popover.origin.y) > 4;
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

    /// Centred on the control, as far as the window allows.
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
    // The control finds its place in the new size first.
    onRoomChanged: visible && Qt.callLater(popover.locate)

    background: Surface {
        material: Surface.Popover

        PopoverArrow {
            visible: !popover.covers && !popover.strayed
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
