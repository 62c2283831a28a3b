import QtQuick
import Vyn

/// Where the person signs in and talks with others.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// Reading the saved sign-ins takes a moment, or as long as the desktop asks for a password.
    property bool late: false

    title: qsTr("Vyn OS")
    visible: late || root.settled
    leastSize: root.leastSize
    size: Qt.size(root.implicitWidth, root.implicitHeight)

    Timer {
        interval: 300
        running: true
        onTriggered: window.late = true
    }

    Connections {
        target: window.model

        function onBroughtBack() {
            window.comeForward();
        }
    }

    DragArea {
        anchors.fill: parent
    }

    RootView {
        id: root

        anchors.fill: parent
        focus: true
        model: window.model
    }
}
