import QtQuick
import Vyn

/// Shows below the user's newest message whether it has been delivered and who has read it. In a group, a
/// click opens the list of readers.
Item {
    id: receipt

    property alias conversation: model.conversation
    property alias messageId: model.messageId
    required property int widest
    required property ChatTheme theme

    /// Emitted to show everybody who has read the message.
    signal readersWanted

    width: Math.min(words.implicitWidth + time.width + 2 * theme.plateSide, widest)
    height: words.implicitHeight + 2 * theme.plateTop
    opacity: button.down ? Theme.pressedOpacity : 1
    Accessible.role: Accessible.StaticText
    Accessible.name: words.text + time.text
    Accessible.ignored: button.visible
    Tooltip.text: model.details

    MessageReceiptLabelModel {
        id: model
    }

    TextBackground {
        theme: receipt.theme
    }

    FocusRing {
        around: 4
        visible: button.visualFocus
    }

    TextMetrics {
        id: full

        font: words.font
        text: model.text
    }

    Label {
        id: words

        x: receipt.theme.plateSide
        y: receipt.theme.plateTop
        width: receipt.width - time.width - 2 * x
        style: Label.Caption
        font.weight: model.hasReaders ? Font.Normal : Font.DemiBold
        color: receipt.theme.secondary
        // Shorten the middle, because the number of further readers is at the end.
        elide: Text.ElideMiddle
        text: full.width > receipt.widest - 2 * x ? model.shortText : model.text
        Accessible.ignored: true
    }

    Label {
        id: time

        anchors.right: parent.right
        anchors.rightMargin: words.x
        y: words.y
        style: Label.Caption
        color: receipt.theme.secondary
        text: model.time ? " " + model.time : ""
        Accessible.ignored: true
    }

    Clickable {
        id: button

        anchors.fill: parent
        visible: model.hasReaders
        text: words.text
        onClicked: receipt.readersWanted()
    }
}
