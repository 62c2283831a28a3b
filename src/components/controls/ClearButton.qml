import QtQuick
import Vyn

/// Clears the search field that contains this button.
RoundButton {
    id: button

    required property SearchField field

    anchors.right: parent.right
    anchors.rightMargin: Theme.space4
    anchors.verticalCenter: parent.verticalCenter
    size: 26
    visible: field.written !== ""
    glass: false
    text: qsTr("Clear search")
    icon.name: "xmark.circle.fill"
    icon.width: 16
    icon.color: Theme.secondary
    onClicked: field.clear()
}
