import QtQuick
import Vyn

/// Shows that something is on its way from another program to this one, or why it can't be.
AppWindow {
    id: window

    property string problem
    /// The theme that the person has chosen in the program.
    property int mode: Theme.System

    title: qsTr("Share to Vyn OS")
    background: Theme.popover
    leastSize: problem === "" ? Qt.size(120, 84) : Qt.size(340, 60 + words.height + close.height)
    size: leastSize
    buttons.visible: false
    onProblemChanged: appearing.restart()
    onVisibleChanged: {
        if (visible)
            centre();
    }

    // Once it has its size: a window that grows before the desktop has placed it ends up in a corner.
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
        // As wide as in the least window: its height decides on that of the window.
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

        EscapePresses {
            button: close
        }
    }
}
