import QtQuick
import Vyn

/// The search field above a list of saved messages.
SearchField {
    id: search

    compact: true
    scope: qsTr("Search Saves")
    rightPadding: written !== "" ? 32 : sides

    RoundButton {
        anchors.right: parent.right
        anchors.rightMargin: Theme.space4
        anchors.verticalCenter: parent.verticalCenter
        visible: search.written !== ""
        size: 25
        glass: false
        text: qsTr("Clear")
        icon.name: "xmark.circle.fill"
        icon.width: 16
        icon.color: Theme.secondary
        onClicked: search.clear()
    }
}
