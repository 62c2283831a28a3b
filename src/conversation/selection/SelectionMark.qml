import QtQuick
import QtQuick.Templates as T
import Vyn

/// Covers the row of a message while messages are being selected, so that a click anywhere selects it.
/// Nothing else in the row can be used during this time.
MouseArea {
    id: cover

    required property TranscriptRow row
    /// The text of the message for screen readers.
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
            // If the middle of a long message is out of view, stay at the edge of the view.
            readonly property int first: cover.row.viewTop + Theme.space12
            readonly property int last: cover.row.viewBottom - Theme.space12 - height

            x: Theme.space6
            y: Math.max(0, Math.min(Math.max(first, Math.min((box.height - height) / 2, last)), box.height - height))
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
