import QtQuick
import Vyn

/// The translation of a message, below it, or what keeps it.
Item {
    id: line

    enum Progress { Loading, Failed, Shown }

    required property int progress
    required property string text
    required property real widest

    signal hidden
    signal retried

    width: Math.min(widest, Math.max(head.width, progress === TranslationLine.Shown ? Math.ceil(measure.implicitWidth) + 1 : 0))
    height: progress === TranslationLine.Shown ? translation.y + translation.height + 5 : head.height

    Row {
        id: head

        y: line.progress === TranslationLine.Shown ? 5 : 0
        spacing: line.progress === TranslationLine.Loading ? 6 : 8

        Spinner {
            anchors.verticalCenter: parent.verticalCenter
            visible: line.progress === TranslationLine.Loading
            size: 12
        }

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            visible: line.progress === TranslationLine.Shown
            size: 13
            name: "vyn-symbol-translate"
            color: Theme.secondary
        }

        Label {
            anchors.verticalCenter: parent.verticalCenter
            style: line.progress === TranslationLine.Shown ? Label.Caption : Label.Callout
            color: Theme.secondary
            text: [qsTr("Translating…"), qsTr("Couldn’t translate"), qsTr("Translation")][line.progress]
        }

        LinkButton {
            anchors.verticalCenter: parent.verticalCenter
            visible: line.progress !== TranslationLine.Loading
            small: line.progress === TranslationLine.Shown
            text: line.progress === TranslationLine.Shown ? qsTr("Hide") : qsTr("Retry")
            onClicked: line.progress === TranslationLine.Shown ? line.hidden() : line.retried()
        }
    }

    Text {
        id: measure

        visible: false
        textFormat: Text.PlainText
        font: translation.font
        text: line.text
    }

    SelectableText {
        id: translation

        y: head.y + head.height + 5
        width: line.widest
        visible: line.progress === TranslationLine.Shown
        text: line.text
    }
}
