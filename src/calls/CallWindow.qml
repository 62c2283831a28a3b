import QtQuick
import Vyn

/// One call. Whoever closes it leaves the call.
AppWindow {
    id: window

    required property ChatStore store
    required property Call call
    /// The person was writing, or busy in another program, when it was wanted.
    property bool elsewhere: false
    readonly property bool ringing: call.ringing

    title: call.name
    // What is being written elsewhere shall not go to the call.
    quiet: call.ringing && elsewhere && !active
    flags: Qt.Window | Qt.FramelessWindowHint | (quiet ? Qt.WindowStaysOnTopHint : 0)
    background: Theme.callGround
    leastSize: Qt.size(280, 365)
    size: Qt.size(280, 520)
    onClosing: place.calls.close()
    Component.onCompleted: {
        Theme.mode = Theme.Dark;
        centre();
        if (call.ringing)
            alert(0);
    }

    CallPlace {
        id: place

        store: window.store
    }

    Binding {
        target: Theme
        property: "moreContrast"
        value: appearance.moreContrast
    }

    Binding {
        target: Theme
        property: "reducedMotion"
        value: appearance.reducedMotion
    }

    DesktopAppearance {
        id: appearance
    }

    CallView {
        anchors.fill: parent
        store: window.store
        call: window.call
        onDone: window.close()
    }

    // The window comes by itself, and "End call" in the place of "Answer": no click that was on its way to something
    // else reaches them.
    LateClicks {
        change: window.ringing
    }
}
