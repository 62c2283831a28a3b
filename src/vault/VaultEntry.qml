import QtQuick
import Vyn

/// A field in the form for a record. Secret texts are masked until the user shows them.
FocusScope {
    id: entry

    required property string key
    required property string label
    required property bool optional
    required property bool secret
    required property bool hidden
    required property bool tall
    required property string text

    signal edited(string text)
    signal toggled

    implicitHeight: place.y + place.height

    Label {
        id: name

        font.weight: Font.Medium
        text: entry.label
        Accessible.ignored: true
    }

    Label {
        anchors.left: name.right
        anchors.leftMargin: Theme.space8
        anchors.baseline: name.baseline
        visible: entry.optional
        style: Label.Caption
        color: Theme.secondary
        text: qsTr("Optional")
    }

    Loader {
        id: place

        anchors.top: name.bottom
        anchors.topMargin: Theme.space8
        width: parent.width
        focus: true
        sourceComponent: entry.tall && !entry.hidden ? lines : line
    }

    RoundButton {
        anchors.right: parent.right
        anchors.rightMargin: Theme.space6
        y: place.y + 7
        size: 26
        visible: entry.secret
        glass: false
        text: (entry.hidden ? qsTr("Show %1") : qsTr("Hide %1")).arg(entry.label.toLocaleLowerCase())
        icon.name: entry.hidden ? "eye" : "eye.slash"
        icon.color: Theme.secondary
        onClicked: entry.toggled()
    }

    Component {
        id: line

        SecretField {
            focus: true
            implicitHeight: 40
            rightPadding: entry.secret ? 38 : sides
            echoMode: entry.hidden ? TextInput.Password : TextInput.Normal
            placeholderText: entry.label
            text: entry.text
            onTextEdited: entry.edited(text)
        }
    }

    Component {
        id: lines

        TextArea {
            focus: true
            height: Math.max(implicitHeight, 40)
            minimumLines: 1
            maximumLines: 5
            endRoom: entry.secret ? 28 : 0
            inputMethodHints: Qt.ImhSensitiveData | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
            placeholderText: entry.label
            text: entry.text
            onTextEdited: entry.edited(text)
            // Start at the end, like the single-line field that this one replaces.
            Component.onCompleted: cursorPosition = text.length
        }
    }
}
