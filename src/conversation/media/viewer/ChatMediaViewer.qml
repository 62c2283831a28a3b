import QtQuick
import Vyn

/// The window of the media viewer: one photo or video, and above it a strip of controls that is also the window's
/// title.
AppWindow {
    id: window

    required property ChatMediaWindow viewer
    readonly property bool fullScreen: viewer.fullScreen
    /// Where the photo is in the window, all of it.
    readonly property rect photoPlace: canvas?.photoPlace ?? Qt.rect(0, 0, 0, 0)
    readonly property bool moves: !Theme.reducedMotion

    readonly property var pages: viewer.pages
    /// The last one of them, which stays while the window closes.
    property var page: null
    property MediaCanvas canvas

    onPagesChanged: {
        if (pages.length > 0)
            page = pages[0];
    }

    /// For the person. The program's end doesn't wait for a flight.
    function close() {
        viewer.leave();
    }

    leastSize: Qt.size(300, 140)
    background: fullScreen ? Theme.mediaRoom : Theme.content
    buttons.x: 7
    buttons.y: 9
    buttons.visible: !fullScreen

    Shortcut {
        sequence: "Left"
        onActivated: window.viewer.move(-1)
    }

    Shortcut {
        sequence: "Right"
        onActivated: window.viewer.move(1)
    }

    Shortcut {
        sequence: "F11"
        onActivated: window.viewer.toggleFullScreen()
    }

    Shortcut {
        sequence: "Escape"
        onActivated: {
            if (window.fullScreen)
                window.viewer.toggleFullScreen();
            else
                window.close();
        }
    }

    HoverHandler {
        // Also a pointer that rests is told of after each frame.
        readonly property point place: point.position

        onPlaceChanged: window.viewer.showControls()
    }

    Announcement {
        id: voice
    }

    // Each item begins anew, unscaled.
    Repeater {
        model: window.pages

        MediaCanvas {
            required property var modelData

            anchors.fill: parent
            viewer: window.viewer
            page: modelData
            Component.onCompleted: {
                window.canvas = this;
                if (bar.activeFocus)
                    voice.tell(photo ? ScreenReader.nameOf(photo) : page.name);
                else
                    forceActiveFocus();
            }
        }
    }

    // They stay when another item is shown: who has pressed one may want to press it again.
    Loader {
        id: bar

        readonly property bool shown: window.viewer.controlsVisible || overControls.hovered || activeFocus || (window.canvas?.showsControls ?? false)

        anchors.horizontalCenter: parent.horizontalCenter
        y: !window.fullScreen ? 0 : window.page?.video ? 64 : parent.height - 64 - height
        width: window.fullScreen ? implicitWidth : parent.width
        active: window.page !== null
        // Clicks still come in the moment after the window has closed.
        enabled: shown && window.pages.length > 0
        opacity: shown ? 1 : 0

        Behavior on opacity {
            NumberAnimation {
                duration: Theme.pageTime
                easing.type: Easing.OutQuad
            }
        }

        HoverHandler {
            id: overControls

            enabled: window.fullScreen
        }

        sourceComponent: MediaViewerControls {
            viewer: window.viewer
            page: window.page
            zoom: window.canvas?.photo?.zoom ?? 1
            onZoomWanted: factor => window.canvas.photo.zoomTo(factor)
        }
    }
}
