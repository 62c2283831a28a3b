import QtQuick
import QtQuick.Templates as T
import Vyn

/// Lies over the row of a message while messages are being selected: a click anywhere selects it. Nothing else of the
/// row can be used meanwhile.
MouseArea {
    id: cover

    required property TranscriptRow row
    /// The message in words.
    required property string summary
    readonly property alias mark: box

    signal toggled

    acceptedButtons: Qt.AllButtons
    hoverEnabled: true

    T.CheckBox {
        id: box

        anchors.fill: parent
        visible: cover.row.selectable
        hoverEnabled: true
        focusPolicy: Qt.TabFocus
        checked: cover.row.selected
        nextCheckState: () => checkState
        text: checked ? qsTr("Deselect message") : qsTr("Select message")
        Accessible.description: cover.summary
        onClicked: cover.toggled()

        indicator: Icon {
            x: Theme.space6
            anchors.verticalCenter: parent.verticalCenter
            size: 20
            name: box.checked ? "checkmark.circle.fill" : "circle"
            color: box.checked ? Theme.accentFill : Theme.secondary
        }

        FocusRing {
            anchors.margins: 0
            around: Theme.codeRadius - 3
            visible: box.visualFocus
        }

        ButtonKeys {}
    }
}
