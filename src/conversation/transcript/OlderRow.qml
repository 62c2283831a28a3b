import QtQuick
import Vyn

/// Stands for the history before the first message that shows.
Item {
    id: older

    required property TranscriptRow row
    required property ChatTheme theme
    property bool loading

    signal clicked

    implicitHeight: button.implicitHeight + 2 * Theme.space8

    Button {
        id: button

        anchors.centerIn: parent
        enabled: !older.loading
        text: qsTr("Load older messages")
        onClicked: older.clicked()

        TextPlate {
            theme: older.theme
            radius: height / 2
        }
    }
}
