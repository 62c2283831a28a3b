import QtQuick
import Vyn

/// Plays a video as soon as it is shown. The controls are hidden while the mouse rests.
FocusScope {
    id: view

    /// The path of a local file.
    required property string file
    property alias offersFullScreen: controls.offersFullScreen
    property alias fullScreen: controls.fullScreen
    readonly property MediaPlayer player: media
    /// For other items that are hidden together with the controls.
    readonly property bool showsControls: !media.playing || controls.used || awake.running

    signal fullScreenToggled()

    Keys.onSpacePressed: media.playing = !media.playing

    MediaPlayer {
        id: media

        video: true
        playing: true
        file: view.file
    }

    VideoPicture {
        anchors.fill: parent
        source: media
    }

    HoverHandler {
        // Compare the positions, because Qt reports the mouse after each frame, even if it hasn't moved.
        readonly property point place: point.position

        cursorShape: view.showsControls ? Qt.ArrowCursor : Qt.BlankCursor
        onPlaceChanged: awake.restart()
    }

    TapHandler {
        onTapped: view.forceActiveFocus()
    }

    Timer {
        id: awake

        interval: 2000
        running: true
    }

    VideoControls {
        id: controls

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: Theme.space20
        width: Math.min(implicitWidth, parent.width - 2 * Theme.space20)
        player: media
        opacity: view.showsControls ? 1 : 0
        onFullScreenToggled: view.fullScreenToggled()

        Behavior on opacity {
            NumberAnimation {
                duration: Theme.pageTime
                easing.type: Easing.OutQuad
            }
        }
    }
}
