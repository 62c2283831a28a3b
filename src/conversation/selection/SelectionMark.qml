import QtQuick
import QtQuick.Templates as T
import Vyn

/// Lies over the row of a message while messages are being selected: a click anywhere selects it. Nothing else of the
/// row can be used meanwhile.
MouseArea {
    id: cover

    required property TranscriptRow row

    signal toggled

    acceptedButtons: Qt.AllButtons
    hoverEnabled: true

    T.CheckBox {
        id: mark

        anchors.fill: parent
        visible: cover.row.selectable
        hoverEnabled: true
        focusPolicy: Qt.TabFocus
        checked: cover.row.selected
        nextCheckState: () => checkState
        text: checked ? qsTr("Deselect message") : qsTr("Select message")
        onClicked: cover.toggled()

        indicator: Icon {
            x: Theme.space6
            anchors.verticalCenter: parent.verticalCenter
            size: 20
            name: mark.checked ? "checkmark.circle.fill" : "circle"
            color: mark.checked ? Theme.accentFill : Theme.secondary
        }

        FocusRing {
            anchors.margins: 0
            around: Theme.codeRadius - 3
            visible: mark.visualFocus
        }

        ReturnPresses {}
    }
}
