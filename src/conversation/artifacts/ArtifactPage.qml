import QtQuick
import QtWayland.Compositor
import QtWayland.Compositor.XdgShell
import Vyn

/// The place of an artifact's page, with a display for it that nothing else draws on.
FocusScope {
    id: page

    required property ArtifactViewer viewer
    readonly property QtObject display: compositor
    readonly property ArtifactSurface surface: run.item as ArtifactSurface
    readonly property bool shown: surface?.program.shown ?? false

    Loader {
        id: run

        anchors.fill: parent
        focus: true
        active: page.viewer.loaded

        sourceComponent: ArtifactSurface {
            focus: true
            viewer: page.viewer
            display: compositor.socketName
            // The display knows whole scales only: the page draws for the next one.
            zoom: page.Screen.devicePixelRatio / output.scaleFactor
        }
    }

    WaylandCompositor {
        id: compositor

        /// For what is written with an input method.
        readonly property QtObject textInput: TextInputManager {}

        socketName: "vyn-page-" + Date.now()

        DisplayLimit {
            onExceeded: page.surface?.program.stop()
        }

        WaylandOutput {
            id: output

            window: page.Window.window
            sizeFollowsWindow: true
            scaleFactor: Math.ceil(page.Screen.devicePixelRatio)
        }

        XdgShell {
            onToplevelCreated: (toplevel, shellSurface) => {
                if (page.surface?.program.isProcess(shellSurface.surface.client.processId))
                    page.surface.show(toplevel, shellSurface);
            }
        }
    }
}
