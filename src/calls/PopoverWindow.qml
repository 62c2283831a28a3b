import QtQuick
import Vyn

/// A popover that may be larger than the window it belongs to, so it has a window of its own. It opens beside
/// the other window, with an arrow to the control that has opened it.
Window {
    id: popover

    /// The type name of its content.
    required property string view
    property var values: ({})
    required property real contentWidth
    required property real inset
    property real arrowY: 0
    property bool before: false
    readonly property bool translucent: (transientParent as AppWindow)?.translucent ?? false
    /// The space for the arrow. Without translucent windows, there is no arrow.
    readonly property int tip: translucent ? 8 : 0

    signal made(item: Item)

    /// Lets screen readers announce a text.
    function announce(words: string) {
        voice.announce(words);
    }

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
    width: plate.width + tip
    height: plate.height
    onClosing: content.wanted = false

    KeyboardNavigation {
        window: popover
    }

    Announcement {
        id: voice
    }

    Surface {
        id: plate

        x: popover.before ? 0 : popover.tip
        width: popover.contentWidth + 2 * popover.inset
        height: content.height + 2 * popover.inset
        material: Surface.Popover
        radius: popover.translucent ? Theme.popoverRadius : 0
        shadow: false

        PopoverArrow {
            visible: popover.translucent
            foot: Qt.point(popover.before ? plate.width : 0, popover.arrowY)
            turn: popover.before ? 90 : -90
        }

        LazyView {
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
