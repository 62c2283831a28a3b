import QtQuick
import QtQuick.Templates as T
import QtQuick.Window
import Vyn

/// A small page that belongs to a control: `openAt(control)` opens it there, with an arrow that points to the
/// control.
T.Popup {
    id: popover

    readonly property FocusReturn focusReturn: FocusReturn {
        popup: popover
    }
    property bool above: false
    property real arrowX

    function openAt(control: Item) {
        parent = control;
        place();
        open();
    }

    /// Centred on the control, as far as the window allows.
    function place() {
        const middle = parent.mapToItem(null, Qt.point(parent.width / 2, 0));
        const window = parent.Window;
        const left = Math.max(8, Math.min(middle.x - width / 2, window.width - width - 8));
        const below = window.height - middle.y - parent.height;
        above = height + 20 > below && middle.y > below;
        x = parent.width / 2 - middle.x + left;
        y = above ? -height - 12 : parent.height + 12;
        arrowX = Math.max(24, Math.min(middle.x - left, width - 24));
    }

    implicitWidth: contentWidth + leftPadding + rightPadding
    implicitHeight: contentHeight + topPadding + bottomPadding
    padding: 18
    focus: true
    // A click outside only closes the popover.
    modal: true
    onWidthChanged: opened && place()
    onHeightChanged: opened && place()

    background: Surface {
        material: Surface.Popover

        // The upper half of a square that stands on its corner, over the edge of the plate.
        Item {
            x: popover.arrowX - width / 2
            y: popover.above ? parent.height - 1 : -9
            width: 20
            height: 10
            clip: true

            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                y: popover.above ? -7 : 3
                width: 14
                height: 14
                rotation: 45
                antialiasing: true
                color: Theme.popover
                border.width: 1
                border.color: Theme.popoverEdge
            }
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
