import QtQuick
import Vyn

/// Tells below the user's newest message whether it has arrived and who has read it.
Item {
    id: receipt

    property alias room: model.room
    property alias messageId: model.messageId
    required property int widest

    width: Math.min(text.implicitWidth + time.width, widest)
    height: text.implicitHeight
    Accessible.role: Accessible.StaticText
    Accessible.name: text.text + time.text
    Tooltip.text: model.details

    MessageReceiptLabelModel {
        id: model
    }

    TextMetrics {
        id: full

        font: text.font
        text: model.text
    }

    Label {
        id: text

        width: receipt.width - time.width
        style: Label.Caption
        font.weight: model.hasReaders ? Font.Normal : Font.DemiBold
        color: Theme.secondary
        elide: Text.ElideRight
        text: full.width > receipt.widest ? model.shortText : model.text
        Accessible.ignored: true
    }

    Label {
        id: time

        anchors.right: parent.right
        style: Label.Caption
        color: Theme.secondary
        text: model.time ? " " + model.time : ""
        Accessible.ignored: true
    }
}
