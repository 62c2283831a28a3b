import QtQuick
import Vyn

/// The buttons of a call, depending on its state.
Row {
    id: controls

    required property Call call
    /// Whether the user is taking part in the call.
    readonly property bool joined: !call.ended && !call.ringing
    /// The colour of buttons. It is darker over a video, so that the icons stay readable on a white wall.
    readonly property color plain: call.video.hasFrames ? Theme.mediaGlass : Theme.callFill

    /// Emitted when the user declines or leaves the call, or closes it after its end.
    signal done

    spacing: 16

    Button {
        visible: controls.call.ended
        implicitHeight: 36
        kind: Button.Accent
        text: qsTr("Done")
        onClicked: controls.done()

        Shortcut {
            sequences: ["Return", "Enter"]
            enabled: controls.call.ended
            onActivated: controls.done()
        }
    }

    CallControl {
        visible: controls.call.ringing
        icon.name: "phone.down.fill"
        fill: Theme.callEnd
        text: qsTr("Decline")
        onClicked: controls.done()
    }

    CallControl {
        visible: controls.call.ringing && controls.call.isVideo
        icon.name: "phone.fill"
        fill: Theme.callOther
        text: qsTr("Audio only")
        onClicked: controls.call.begin(false)
    }

    CallControl {
        visible: controls.call.ringing
        icon.name: controls.call.isVideo ? "video.fill" : "phone.fill"
        fill: Theme.callAnswer
        text: qsTr("Answer")
        onClicked: controls.call.begin(controls.call.isVideo)
    }

    CallControl {
        visible: controls.joined
        icon.name: controls.call.muted ? "mic.slash.fill" : "mic.fill"
        fill: controls.call.muted ? Theme.callInk : controls.plain
        ink: controls.call.muted ? Theme.mainButtonText : Theme.callInk
        text: controls.call.muted ? qsTr("Unmute") : qsTr("Mute")
        onClicked: controls.call.toggleMute()
    }

    CallControl {
        visible: controls.joined && controls.call.vyn === null
        enabled: !controls.call.changingCamera
        icon.name: controls.call.camera ? "video.fill" : "video.slash.fill"
        fill: controls.plain
        text: controls.call.camera ? qsTr("Stop video") : qsTr("Start video")
        onClicked: controls.call.toggleCamera()
    }

    CallControl {
        visible: controls.joined
        icon.name: "phone.down.fill"
        fill: Theme.callEnd
        text: qsTr("End call")
        onClicked: controls.done()
    }
}
