import QtQuick
import Vyn

/// The window of the media viewer. It shows one photo or video, below a strip of controls that is also the
/// title bar.
AppWindow {
    id: window

    required property ChatMediaWindow viewer
    readonly property bool fullScreen: viewer.fullScreen
    /// The position of the whole photo in the window, including parts that are out of view.
    readonly property rect photoPlace: canvas?.photoPlace ?? Qt.rect(0, 0, 0, 0)
    readonly property bool moves: !Theme.reducedMotion

    readonly property var pages: viewer.pages
    /// The last page, which stays while the window closes.
    property var page: null
    property MediaCanvas canvas

    onPagesChanged: {
        if (pages.length > 0)
            page = pages[0];
    }

    /// For the person. When the program quits, the window closes without an animation.
    function close() {
        viewer.leave();
    }

    minimumContentSize: Qt.size(300, 140)
    background: fullScreen ? Theme.mediaBackground : Theme.content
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
        // Hovering is also reported after each frame if the mouse doesn't move. This property only changes
        // when it does.
        readonly property point place: point.position

        onPlaceChanged: window.viewer.showControls()
    }

    Announcement {
        id: voice
    }

    // Each item gets a new canvas, so that it starts without zoom.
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
                    voice.announce(photo ? ScreenReader.nameOf(photo) : page.name);
                else
                    forceActiveFocus();
            }
        }
    }

    // The controls stay when another item is shown, so that people can press the same button again.
    Loader {
        id: bar

        readonly property bool shown: window.viewer.controlsVisible || overControls.hovered || activeFocus || (window.canvas?.showsControls ?? false)

        anchors.horizontalCenter: parent.horizontalCenter
        y: !window.fullScreen ? 0 : window.page?.video ? 64 : parent.height - 64 - height
        width: window.fullScreen ? implicitWidth : parent.width
        active: window.page !== null
        // Clicks can still arrive just after the window has closed.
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
