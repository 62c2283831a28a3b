import QtQuick
import Vyn

/// The translation below a message, or its status.
Item {
    id: line

    enum Progress { Loading, Failed, Shown }

    required property int progress
    required property string text
    required property real widest
    required property ChatTheme theme

    signal hidden
    signal retried

    width: Math.min(widest, Math.max(head.width, progress === TranslationLine.Shown ? Math.ceil(measure.implicitWidth) + 1 : 0) + 2 * theme.plateSide)
    height: progress === TranslationLine.Shown ? translation.y + translation.height + 5 : head.height + 2 * theme.plateTop

    TextBackground {
        theme: line.theme
        solid: true
    }

    Row {
        id: head

        x: line.theme.plateSide
        y: line.progress === TranslationLine.Shown ? 5 : line.theme.plateTop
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
            color: line.theme.secondary
        }

        Label {
            anchors.verticalCenter: parent.verticalCenter
            style: line.progress === TranslationLine.Shown ? Label.Caption : Label.Callout
            color: line.theme.secondary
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

        x: head.x
        y: head.y + head.height + 5
        width: line.widest - 2 * x
        visible: line.progress === TranslationLine.Shown
        text: line.text
    }
}
