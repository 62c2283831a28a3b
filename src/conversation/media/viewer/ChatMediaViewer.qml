import QtQuick
import QtQuick.Window
import Vyn

/// The window of the media viewer: one photo or video, and above it a strip of controls that is also the window's
/// title.
AppWindow {
    id: window

    required property ChatMediaWindow viewer
    readonly property bool fullScreen: viewer.fullScreen
    /// Where the photo is in the window, all of it.
    property rect photoPlace
    readonly property bool moves: !Theme.reducedMotion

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
        onPointChanged: window.viewer.showControls()
    }

    // Each item begins anew, unscaled.
    Repeater {
        model: window.viewer.pages

        MediaCanvas {
            required property var modelData

            anchors.fill: parent
            viewer: window.viewer
            page: modelData
            onPhotoPlaceChanged: window.photoPlace = photoPlace
            Component.onCompleted: forceActiveFocus()
        }
    }
}
