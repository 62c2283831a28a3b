import QtQuick
import Vyn

/// The text below the user's newest message: whether it has been delivered, and who has read it.
MessageReceiptLabel {
    required property MessageContent content

    theme: content.theme
    conversation: content.conversation
    widest: content.widest
    onReadersWanted: content.wanted("ReadersPage", {})
}
