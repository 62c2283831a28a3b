import QtQuick
import Vyn

/// The message that a bubble answers; a click leads to it.
Clickable {
    id: button

    required property string messageId
    property alias room: quote.room

    width: implicitWidth
    height: implicitHeight
    implicitWidth: quote.implicitWidth
    implicitHeight: quote.implicitHeight
    opacity: down ? Theme.pressedOpacity : 1
    text: quote.summary
    Accessible.description: qsTr("Answered message")

    contentItem: QuoteLabel {
        id: quote

        messageId: button.messageId
    }

    FocusRing {
        around: 4
        visible: button.visualFocus
    }
}
