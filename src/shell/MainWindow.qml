import QtQuick
import Vyn

/// Where the person signs in and talks with others.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// The program was started by the desktop, not by the person: the window waits until it is asked for.
    property bool hidden: false
    /// What it begins with is there, or takes too long.
    property bool ready: false

    function comeBack() {
        hidden = false;
        // Until then it comes by itself.
        if (ready)
            comeForward();
    }

    title: root.title
    visible: !hidden && ready
    onVisibleChanged: {
        if (visible && !root.signedIn)
            centre();
        // Whoever has closed it by the button in its frame doesn't come back to that.
        if (!visible)
            root.forceActiveFocus();
        // Some desktops lay a window on top that they don't give the keyboard.
        if (visible && quiet)
            lower();
    }
    // The desktop may be asking for a password.
    quiet: root.restoring
    onQuietChanged: {
        if (visible && !quiet)
            comeForward();
    }
    leastSize: root.leastSize
    size: root.size
    keptAs: root.signedIn ? "mainWindow" : ""
    only: true

    // The saved sign-ins take a moment, or as long as the desktop asks for a password. The disk only takes long
    // when something is wrong with it.
    Timer {
        interval: root.restoring ? 600 : 3000
        running: !window.ready
        onTriggered: window.ready = true
    }

    // Once the window has its size: one that grows before the desktop has placed it ends up in a corner.
    Timer {
        id: beginning

        interval: 0
        onTriggered: window.ready = window.ready || root.settled
    }

    Connections {
        target: window.model

        function onBroughtBack() {
            window.comeBack();
        }
    }

    Connections {
        target: ProgramWindows

        function onWanted(name: string) {
            if (name === "mainWindow")
                window.comeBack();
        }
    }

    // Among chats a drag may miss the text that it was meant to select.
    DragArea {
        anchors.fill: parent
        enabled: !root.signedIn
    }

    RootView {
        id: root

        anchors.fill: parent
        focus: true
        model: window.model
        room: window.room.width
        onSettledChanged: beginning.start()
        Component.onCompleted: beginning.start()
    }
}
