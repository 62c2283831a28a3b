import QtQuick
import Vyn

/// Where the person talks with others.
AppWindow {
    title: qsTr("Vyn OS")

    DragArea {
        anchors.fill: parent
    }

    Column {
        anchors.centerIn: parent
        spacing: Theme.space8

        Image {
            anchors.horizontalCenter: parent.horizontalCenter
            source: "qrc:/icon.svg"
            sourceSize: Qt.size(112, 112)
        }

        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            style: Label.Title2
            text: qsTr("Vyn OS")
        }
    }
}
