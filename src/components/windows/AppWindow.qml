import QtQuick
import QtQuick.Templates as T
import Vyn

/// A window with the program's own frame: its buttons are at the upper left, and it has round corners unless
/// it is maximised or tiled. Put a `DragArea` into the free space at its top.
Window {
    id: window

    default property alias content: area.data
    property color background: Theme.content
    property alias minimumContentSize: placement.minimumContentSize
    property alias size: placement.size
    property alias settingsKey: placement.settingsKey
    property alias only: placement.only
    property alias showsWithoutActivating: placement.showsWithoutActivating
    readonly property bool floating: placement.floating
    readonly property int corner: floating && placement.translucent ? Theme.windowRadius : 0
    /// The width of the transparent margin around the content.
    readonly property int margin: placement.margin
    /// Transparent parts of the window show the desktop.
    readonly property bool translucent: placement.translucent
    /// The buttons to close, minimise and maximise the window.
    property alias buttons: frameButtons
    /// The window is only hidden for a while, and not closed.
    property bool aside: false
    /// The parent of menus and sheets.
    readonly property Item overlay: T.Overlay.overlay
    /// The size that is available on the screen.
    readonly property size room: placement.room

    /// Lets screen readers announce a text.
    function announce(words: string) {
        voice.announce(words);
    }

    function bringToFront() {
        placement.bringToFront();
    }

    /// Moves the window to the centre of the screen that has the mouse pointer.
    function centre() {
        placement.centre();
    }

    flags: Qt.Window | Qt.FramelessWindowHint
    color: "transparent"

    WindowPlacement {
        id: placement

        window: window
    }

    KeyboardNavigation {
        id: keyboard

        window: window
    }

    Announcement {
        id: voice
    }

    FailureNotice {}

    // Qt gives the overlay the size of the whole window, including the transparent margin.
    Connections {
        target: window.overlay

        function onWidthChanged() {
            window.overlay.width = window.contentItem.width;
        }

        function onHeightChanged() {
            window.overlay.height = window.contentItem.height;
        }
    }

    Shortcut {
        sequence: "Ctrl+W"
        // Holding the keys closes only this window, and not the next one, too.
        autoRepeat: false
        onActivated: window.close()
    }

    Rectangle {
        anchors.fill: parent
        color: window.background
    }

    Item {
        id: area

        anchors.fill: parent
        // If the focused item is no tab stop, Qt would continue at the beginning of the window.
        Keys.onTabPressed: keyboard.moveFocus(true)
        Keys.onBacktabPressed: keyboard.moveFocus(false)
    }

    // A mask that excludes everything. The mouse wheel only reaches the content of a popup if the popup is
    // the topmost item under the pointer.
    QtObject {
        id: nowhere

        function contains(place: point): bool {
            return false;
        }
    }

    // Above menus and sheets, which cover the whole window.
    Item {
        anchors.fill: parent
        z: 2000000
        containmentMask: nowhere

        // Also removes the parts of the content's own shadows that lie on the margin.
        WindowShape {
            id: shape

            readonly property int line: window.floating ? 1 : 0

            anchors.fill: parent
            anchors.margins: -placement.margin
            enabled: false
            inset: placement.margin + line
            radius: Math.max(0, window.corner - line)
            visible: placement.translucent && (window.floating || placement.margin > 0)
        }

        // Extend the shadow below the border line, which would look white around a dark window otherwise.
        Shadow {
            id: shadow

            z: 0
            anchors.margins: shape.line
            enabled: false
            // Some desktops only allow a margin that is too narrow for the shadow of a sheet.
            kind: placement.margin > 0 && placement.margin < 59 ? Shadow.Window : Shadow.Sheet
            radius: shape.radius
            hollow: true
            // A tiled window has no shadow, because it would cover the windows beside it.
            visible: placement.margin > 0 && window.floating
        }

        DesktopShadow {
            window: window
            picture: shadow
            inset: shape.line
            shown: window.floating && placement.translucent
        }

        Rectangle {
            anchors.fill: parent
            enabled: false
            radius: window.corner
            visible: window.floating
            color: "transparent"
            border.width: 1
            border.color: Theme.separator
        }

        WindowButtons {
            id: frameButtons

            x: 3
            y: 6
        }

        ResizeBorder {
            anchors.fill: parent
            containmentMask: nowhere
            visible: !placement.fills
        }
    }
}
