import QtQuick
import Vyn

/// The message that this one answers.
QuoteButton {
    required property MessageContent content

    theme: content.theme
    width: Math.min(implicitWidth, content.widest)
    room: content.room
    onClicked: content.wanted("Jump", { messageId: messageId })
}
