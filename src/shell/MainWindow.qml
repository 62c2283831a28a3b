import QtQuick
import Vyn

/// The main window: the sign-in, or the account's chats.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// The desktop has started the program, for example after a login. The window stays hidden until the
    /// person opens it.
    property bool hidden: false
    /// The first content has been loaded, or is taking too long.
    property bool ready: false

    function reveal() {
        hidden = false;
        // If it isn't ready, the window appears on its own as soon as it is.
        if (ready)
            bringToFront();
    }

    title: root.title
    visible: !hidden && ready
    onVisibleChanged: {
        if (visible && !root.signedIn)
            centre();
        // The close button in the window's frame has the focus now. Reset it for the next time.
        if (!visible)
            root.forceActiveFocus();
        // Some desktops show a new window on top even if it doesn't get the focus.
        if (visible && showsWithoutActivating)
            lower();
    }
    // The desktop may be showing a password dialog, which must keep the focus.
    showsWithoutActivating: root.restoring
    onShowsWithoutActivatingChanged: {
        if (visible && !showsWithoutActivating)
            bringToFront();
    }
    minimumContentSize: root.minimumContentSize
    size: root.size
    settingsKey: root.signedIn ? "mainWindow" : ""
    only: true

    // While the saved sign-ins are being read, wait only briefly: the desktop may be asking for a password.
    // After that, a longer wait means that there is a problem with the disk.
    Timer {
        interval: root.restoring ? 600 : 3000
        running: !window.ready
        onTriggered: window.ready = true
    }

    // Show the window only after it has got its size. If it grows before the desktop has placed it, it ends
    // up in a corner.
    Timer {
        id: beginning

        interval: 0
        onTriggered: window.ready = window.ready || root.settled
    }

    Connections {
        target: window.model

        function onActivationRequested() {
            window.reveal();
        }
    }

    Connections {
        target: ProgramWindows

        function onWindowRequested(name: string) {
            if (name === "mainWindow")
                window.reveal();
        }
    }

    // Only before the sign-in: in the chats, a drag that misses a text should not move the window.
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
