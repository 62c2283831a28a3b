import QtQuick
import QtWayland.Compositor
import Vyn

/// The page of an artifact as long as it runs, with its program.
FocusScope {
    id: surface

    required property ArtifactViewer viewer
    /// The name of the display that the page draws on.
    required property string display
    /// How much smaller the page is shown than it draws.
    required property real zoom
    readonly property alias program: program
    /// The window that the page has on its display.
    property var toplevel: null

    function show(toplevel, shellSurface) {
        surface.toplevel = toplevel;
        fit();
        picture.shellSurface = shellSurface;
        // It may have the keyboard already, from before there was a page.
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

    // The first and the last stop of the keyboard on its way through the page.
    Item {
        id: start

        activeFocusOnTab: true
        onActiveFocusChanged: {
            if (!activeFocus)
                return;
            program.enter(true);
            picture.forceActiveFocus();
        }
    }

    ShellSurfaceItem {
        id: picture

        anchors.fill: parent
        focus: true
        focusOnClick: true
        autoCreatePopupItems: true
        // Lists that the page opens could else cover what the window asks of the person.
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
            program.enter(false);
            picture.forceActiveFocus();
        }
    }

    PageProgram {
        id: program

        viewer: surface.viewer
        place: surface
        onLeft: forward => {
            const next = forward ? end.nextItemInFocusChain(true) : start.nextItemInFocusChain(false);
            next.forceActiveFocus(forward ? Qt.TabFocusReason : Qt.BacktabFocusReason);
        }
    }
}
