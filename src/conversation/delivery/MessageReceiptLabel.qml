import QtQuick
import Vyn

/// Tells below the user's newest message whether it has arrived and who has read it. In a group a click asks for
/// all of them.
Clickable {
    id: receipt

    property alias room: model.room
    property alias messageId: model.messageId
    required property int widest

    /// All who have read the message shall be shown.
    signal readersWanted

    width: Math.min(words.implicitWidth + time.width, widest)
    height: words.implicitHeight
    text: words.text + time.text
    focusPolicy: model.hasReaders ? Qt.TabFocus : Qt.NoFocus
    opacity: down && model.hasReaders ? Theme.pressedOpacity : 1
    Accessible.role: model.hasReaders ? Accessible.Button : Accessible.StaticText
    onClicked: model.hasReaders && readersWanted()
    Tooltip.text: model.details

    MessageReceiptLabelModel {
        id: model
    }

    FocusRing {
        around: 4
        visible: receipt.visualFocus
    }

    TextMetrics {
        id: full

        font: words.font
        text: model.text
    }

    Label {
        id: words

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
