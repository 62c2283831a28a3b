import QtQuick
import Vyn

/// Shows that files are being passed from another program to this one, or why that has failed.
AppWindow {
    id: window

    property string problem
    /// The theme that the person has chosen in the program.
    property int mode: Theme.System

    title: qsTr("Share to Vyn OS")
    background: Theme.popover
    minimumContentSize: problem === "" ? Qt.size(120, 84) : Qt.size(340, 60 + words.height + close.height)
    size: minimumContentSize
    buttons.visible: false
    onProblemChanged: appearing.restart()
    onVisibleChanged: {
        if (visible)
            centre();
    }

    // Wait for the final size: a window that grows before it has been placed ends up in a corner.
    Timer {
        id: appearing

        interval: window.problem === "" ? 200 : 0
        running: true
        onTriggered: window.visible = true
    }

    DesktopAppearance {
        id: desktop
    }

    Binding {
        target: Theme
        property: "mode"
        value: window.mode
    }

    Binding {
        target: Theme
        property: "desktopDark"
        value: desktop.dark
    }

    DragArea {
        anchors.fill: parent
    }

    Spinner {
        anchors.centerIn: parent
        size: 32
        visible: window.problem === ""
    }

    OutcomeText {
        id: words

        x: Theme.space20
        y: Theme.space20
        // Use the width of the smallest window, because this text's height determines the window's height.
        width: Math.max(340, parent.width) - 2 * x
        text: window.problem
    }

    Button {
        id: close

        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.margins: Theme.space20
        visible: window.problem !== ""
        focus: visible
        text: qsTr("Close")
        onClicked: window.close()

        EscapeShortcut {
            button: close
        }
    }
}
