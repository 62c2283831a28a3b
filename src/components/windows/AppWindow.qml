import QtQuick
import QtQuick.Templates as T
import Vyn

/// A window with the program's own frame: its buttons at the upper left, round corners while it floats on the
/// desktop. What is put into it fills it; the free places at its top take a `DragArea`.
Window {
    id: window

    default property alias content: area.data
    property color background: Theme.content
    property alias leastSize: placement.leastSize
    property alias size: placement.size
    property alias keptAs: placement.keptAs
    property alias only: placement.only
    property alias quiet: placement.quiet
    readonly property bool floating: placement.floating
    readonly property int corner: floating && placement.translucent ? Theme.windowRadius : 0
    /// Of what is clear around the content.
    readonly property int margin: placement.margin
    /// The desktop can be seen through it.
    readonly property bool translucent: placement.translucent
    /// Close, minimise and maximise.
    property alias buttons: frameButtons
    /// It is hidden, but comes back and is not closed.
    property bool aside: false
    /// Where menus and sheets lie.
    readonly property Item overlay: T.Overlay.overlay
    /// What the screen has for it.
    readonly property size room: placement.room

    /// To screen readers.
    function tell(words: string) {
        voice.tell(words);
    }

    function comeForward() {
        placement.comeForward();
    }

    /// Into the middle of the screen that the person works at.
    function centre() {
        placement.centre();
    }

    flags: Qt.Window | Qt.FramelessWindowHint
    color: "transparent"

    WindowPlacement {
        id: placement

        window: window
    }

    KeyboardPlace {
        id: keyboard

        window: window
    }

    Announcement {
        id: voice
    }

    FailureNotice {}

    // Qt makes it as large as the whole window, with what is clear around the content.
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
        // Whoever holds it closes this window, not the next one as well.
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
        // What no stop of this key has taken: Qt would begin at the window's start.
        Keys.onTabPressed: keyboard.goOn(true)
        Keys.onBacktabPressed: keyboard.goOn(false)
    }

    // The mouse wheel reaches what is in a popup only where the popup is the first thing under the pointer.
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

        // With what the content's own shadows have left on the margin.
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

        // Under the line around the content, too: on a dark window it would be a white one.
        Shadow {
            id: shadow

            z: 0
            anchors.margins: shape.line
            enabled: false
            // That of a sheet reaches further than some desktops have room for.
            kind: placement.margin > 0 && placement.margin < 59 ? Shadow.Window : Shadow.Sheet
            radius: shape.radius
            hollow: true
            // What lies beside a tiled window belongs to others.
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
