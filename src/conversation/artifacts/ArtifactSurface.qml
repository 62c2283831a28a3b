import QtQuick
import QtWayland.Compositor
import Vyn

/// Runs the program of an artifact's page, and shows its window.
FocusScope {
    id: surface

    required property ArtifactViewer viewer
    /// The name of the Wayland display for the page.
    required property string display
    /// The real scale of the screen, divided by the integer scale of the display.
    required property real zoom
    readonly property alias program: program
    /// The page's window on the display.
    property var toplevel: null

    function show(toplevel, shellSurface) {
        surface.toplevel = toplevel;
        fit();
        picture.shellSurface = shellSurface;
        // The item may have got the focus before there was a page. Pass the focus on.
        if (picture.activeFocus)
            picture.takeFocus();
    }

    function fit() {
        if (toplevel)
            toplevel.sendFullscreen(Qt.size(width * zoom, height * zoom));
    }

    onWidthChanged: fit()
    onHeightChanged: fit()
    Component.onCompleted: program.start(display, zoom, Theme.dark)

    // `start` and `end` are tab stops before and after the page. They pass the focus on into the page.
    Item {
        id: start

        activeFocusOnTab: true
        onActiveFocusChanged: {
            if (!activeFocus)
                return;
            program.focusPage(true);
            picture.forceActiveFocus();
        }
    }

    ShellSurfaceItem {
        id: picture

        anchors.fill: parent
        focus: true
        focusOnClick: true
        autoCreatePopupItems: true
        // Otherwise, popups of the page could cover the questions of this window.
        clip: true
        opacity: program.shown ? 1 : 0
        Accessible.role: Accessible.WebDocument
        Accessible.name: surface.viewer.title
    }

    Item {
        id: end

        activeFocusOnTab: true
        onActiveFocusChanged: {
            if (!activeFocus)
                return;
            program.focusPage(false);
            picture.forceActiveFocus();
        }
    }

    PageProgram {
        id: program

        viewer: surface.viewer
        place: surface
        onFocusLeft: forward => {
            const next = forward ? end.nextItemInFocusChain(true) : start.nextItemInFocusChain(false);
            next.forceActiveFocus(forward ? Qt.TabFocusReason : Qt.BacktabFocusReason);
        }
    }
}
