import QtQuick
import Vyn

/// Where the person signs in and talks with others.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// The program was started by the desktop, not by the person: the window waits until it is asked for.
    property bool hidden: false
    /// Reading the saved sign-ins takes a moment, or as long as the desktop asks for a password.
    property bool late: false

    function comeBack() {
        hidden = false;
        comeForward();
    }

    title: qsTr("Vyn OS")
    visible: !hidden && (late || root.settled)
    leastSize: root.leastSize
    size: root.size
    keptAs: root.signedIn ? "mainWindow" : ""

    Timer {
        interval: 600
        running: true
        onTriggered: window.late = true
    }

    Connections {
        target: window.model

        function onBroughtBack() {
            window.comeBack();
        }
    }

    Connections {
        target: ProgramWindows

        function onWanted(name: string) {
            if (name === "mainWindow")
                window.comeBack();
        }
    }

    // Among chats a drag may miss the text that it was meant to select.
    DragArea {
        anchors.fill: parent
        enabled: !root.signedIn
    }

    RootView {
        id: root

        anchors.fill: parent
        focus: true
        model: window.model
        room: window.room.width
    }
}
