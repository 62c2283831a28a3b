import QtQuick
import Vyn

/// The message that another one replies to, in short form.
Item {
    id: quote

    property alias conversation: model.conversation
    property alias messageId: model.messageId
    readonly property string summary: model.name ? model.name + ": " + text.Accessible.name : text.Accessible.name

    implicitWidth: 10 + Math.ceil(Math.max(name.implicitWidth, text.implicitWidth))
    implicitHeight: Math.max(bar.height, text.y + text.implicitHeight)

    QuoteLabelModel {
        id: model
    }

    Rectangle {
        id: bar

        anchors.verticalCenter: parent.verticalCenter
        width: 3
        height: 30
        radius: 1.5
        color: Theme.accent
    }

    Label {
        id: name

        x: 10
        width: quote.width - x
        visible: text !== ""
        style: Label.Caption
        font.weight: Font.Bold
        elide: Text.ElideRight
        text: model.name
    }

    HighlightedLabel {
        id: text

        x: 10
        y: model.name ? 16 : 7
        width: quote.width - x
        fitsContent: true
        style: Label.Callout
        color: Theme.secondary
        text: model.text
        Accessible.role: Accessible.StaticText
        Accessible.name: SpokenText.of(model.text)
    }
}
