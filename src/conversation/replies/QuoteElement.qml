import QtQuick
import Vyn

/// The message to which this one replies.
QuoteButton {
    required property MessageContent content

    theme: content.theme
    width: Math.min(implicitWidth, content.widest)
    conversation: content.conversation
    onClicked: content.wanted("JumpPage", { messageId: messageId })
}
