import QtQuick
import Vyn

/// Whether the user's newest message has arrived, and who has read it.
MessageReceiptLabel {
    required property MessageContent content

    theme: content.theme
    room: content.room
    widest: content.widest
    onReadersWanted: content.wanted("Readers", {})
}
