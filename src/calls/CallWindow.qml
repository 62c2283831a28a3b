import QtQuick
import Vyn

/// The window of a call. Closing it ends the call.
AppWindow {
    id: window

    required property ChatStore store
    required property Call call
    /// Whether the person was typing or using another program when the window was requested.
    property bool elsewhere: false
    readonly property bool ringing: call.ringing

    title: call.name
    // Don't take the focus while the person is typing somewhere else.
    showsWithoutActivating: call.ringing && elsewhere && !active
    flags: Qt.Window | Qt.FramelessWindowHint | (showsWithoutActivating ? Qt.WindowStaysOnTopHint : 0)
    background: Theme.callBackground
    minimumContentSize: Qt.size(280, 365)
    size: Qt.size(280, 520)
    onClosing: place.calls.close()
    Component.onCompleted: {
        Theme.mode = Theme.Dark;
        centre();
        if (call.ringing)
            alert(0);
    }

    CallModel {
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

    // The window appears on its own, and "End call" replaces "Answer". Ignore clicks that come right after
    // that, because they were meant for something else.
    ClickGuard {
        change: window.ringing
    }
}
