import QtQuick
import Vyn

/// A video in a window of its own.
AppWindow {
    id: window

    required property Conversation conversation
    required property chatMediaItem media
    required property size videoSize
    readonly property bool fullScreen: visibility === Window.FullScreen
    readonly property int strip: fullScreen ? 0 : 36

    function toggleFullScreen() {
        if (fullScreen)
            showNormal();
        else
            showFullScreen();
    }

    minimumContentSize: Qt.size(320, 236)
    size: Qt.size(videoSize.width, videoSize.height + 36)
    buttons.x: 7
    buttons.y: 9
    buttons.visible: !fullScreen

    Shortcut {
        sequence: "F11"
        onActivated: window.toggleFullScreen()
    }

    Shortcut {
        sequence: "Escape"
        onActivated: {
            if (window.fullScreen)
                window.toggleFullScreen();
            else
                window.close();
        }
    }

    DragArea {
        width: parent.width
        height: window.strip
        visible: !window.fullScreen

        Label {
            anchors.centerIn: parent
            width: Math.min(implicitWidth, parent.width - 2 * 78)
            style: Label.Callout
            font.weight: Font.DemiBold
            elide: Text.ElideMiddle
            text: window.title
        }
    }

    Rectangle {
        anchors.fill: parent
        anchors.topMargin: window.strip
        color: Theme.mediaBackground

        ViewerVideo {
            id: video

            anchors.fill: parent
            focus: true
            standalone: true
            fullScreen: window.fullScreen
            conversation: window.conversation
            media: window.media
            onCancelled: window.close()
            onFullScreenToggled: window.toggleFullScreen()
            Component.onCompleted: forceActiveFocus()
        }
    }
}
