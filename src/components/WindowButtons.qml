import QtQuick
import QtQuick.Window
import Vyn

/// Close, minimise and maximise, for the window that holds them.
Row {
    id: buttons

    readonly property Window window: Window.window
    readonly property bool large: window !== null && (window.visibility === Window.Maximized || window.visibility === Window.FullScreen)

    WindowButton {
        text: qsTr("Close")
        onClicked: buttons.window.close()

        Repeater {
            model: [45, -45]

            Rectangle {
                required property real modelData

                anchors.centerIn: parent
                width: 7
                height: 1
                rotation: modelData
                antialiasing: true
                color: Theme.secondary
            }
        }
    }

    WindowButton {
        text: qsTr("Minimize")
        onClicked: buttons.window.showMinimized()

        Rectangle {
            y: 2
            width: parent.width
            height: 1
            color: Theme.secondary
        }
    }

    WindowButton {
        text: buttons.large ? qsTr("Restore") : qsTr("Maximize")
        onClicked: buttons.window.visibility = buttons.large ? Window.Windowed : Window.Maximized

        Rectangle {
            anchors.fill: parent
            color: "transparent"
            border.width: 1
            border.color: Theme.secondary
        }
    }
}
