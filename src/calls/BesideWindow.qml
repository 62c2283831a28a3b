import QtQuick
import Vyn

/// A popover that is larger than the window it belongs to: so it is a window of its own beside that one, with an arrow
/// to the control that opened it.
Window {
    id: popover

    /// The name of the file that it shows, without its ending.
    required property string view
    property var values: ({})
    required property real contentWidth
    required property real inset
    property real arrowY: 0
    property bool before: false
    readonly property bool translucent: (transientParent as AppWindow)?.translucent ?? false

    signal made(item: Item)

    function openBeside(control: Item) {
        const window = control.Window.window as AppWindow;
        const middle = control.mapToGlobal(Qt.point(0, control.height / 2)).y;
        const after = Screen.virtualX + Screen.desktopAvailableWidth;
        transientParent = window;
        content.wanted = true;
        const end = window.x + window.width - window.margin;
        before = end + width > after;
        x = before ? window.x + window.margin - width : end;
        y = Math.round(Math.max(Screen.virtualY, middle - 29));
        arrowY = middle - y;
        show();
        requestActivate();
    }

    flags: Qt.Tool | Qt.FramelessWindowHint
    color: translucent ? "transparent" : Theme.popover
    width: plate.width + 8
    height: plate.height
    onClosing: content.wanted = false

    Surface {
        id: plate

        x: popover.before ? 0 : 8
        width: popover.contentWidth + 2 * popover.inset
        height: content.height + 2 * popover.inset
        material: Surface.Popover
        radius: popover.translucent ? Theme.popoverRadius : 0
        shadow: false

        // Its foot lies over the edge of the plate.
        Item {
            x: popover.before ? parent.width - 1 : -7
            y: popover.arrowY - 10
            width: 8
            height: 20
            clip: true

            Rectangle {
                anchors.verticalCenter: parent.verticalCenter
                x: popover.before ? -width / 2 - 1 : 2
                width: 14
                height: 14
                rotation: 45
                antialiasing: true
                color: Theme.popover
                border.width: 1
                border.color: Theme.popoverEdge
            }
        }

        LateView {
            id: content

            x: popover.inset
            y: popover.inset
            width: popover.contentWidth
            view: popover.view
            values: popover.values
            wanted: false
            onLoaded: popover.made(item)
        }
    }

    Shortcut {
        sequences: ["Escape", "Ctrl+W"]
        onActivated: popover.close()
    }
}
