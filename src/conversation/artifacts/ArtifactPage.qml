import QtQuick
import QtWayland.Compositor
import QtWayland.Compositor.XdgShell
import Vyn

/// The area for an artifact's page, with a Wayland display that only this page can use.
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
            // The display only supports integer scales and uses the next larger one. `zoom` compensates for
            // this.
            zoom: page.Screen.devicePixelRatio / output.scaleFactor
        }
    }

    WaylandCompositor {
        id: compositor

        /// Passes text from input methods to the page.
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
