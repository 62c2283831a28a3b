import QtQuick
import Vyn

/// The buttons to close, minimise and maximise the window that contains them.
Row {
    id: buttons

    readonly property bool large: Window.visibility === Window.Maximized || Window.visibility === Window.FullScreen

    WindowButton {
        text: qsTr("Close")
        onClicked: Window.window.close()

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
        onClicked: Window.window.showMinimized()

        Rectangle {
            y: 2
            width: parent.width
            height: 1
            color: Theme.secondary
        }
    }

    WindowButton {
        text: buttons.large ? qsTr("Restore") : qsTr("Maximize")
        onClicked: buttons.large ? Window.window.showNormal() : Window.window.showMaximized()

        Rectangle {
            anchors.fill: parent
            color: "transparent"
            border.width: 1
            border.color: Theme.secondary
        }
    }
}
