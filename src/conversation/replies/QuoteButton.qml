import QtQuick
import Vyn

/// The message to which a bubble replies. A click shows it in the chat.
Clickable {
    id: button

    required property string messageId
    required property ChatTheme theme
    property alias conversation: quote.conversation

    width: implicitWidth
    height: implicitHeight
    implicitWidth: quote.implicitWidth + 2 * leftPadding
    implicitHeight: quote.implicitHeight + 2 * topPadding
    horizontalPadding: theme.plateSide
    verticalPadding: theme.plateTop
    opacity: down ? Theme.pressedOpacity : 1
    text: quote.summary
    Accessible.description: qsTr("Answered message")

    background: TextBackground {
        theme: button.theme
    }

    contentItem: QuoteLabel {
        id: quote

        messageId: button.messageId
    }

    FocusRing {
        around: 4
        visible: button.visualFocus
    }
}
