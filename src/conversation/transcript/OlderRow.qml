import QtQuick
import Vyn

/// The row above the first message, which loads older ones.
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

        TextBackground {
            theme: older.theme
            radius: height / 2
        }
    }
}
