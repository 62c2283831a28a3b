import QtQuick
import Vyn

/// The card of messages that were forwarded as one, inside a message.
HistoryCard {
    required property MessageContent content

    theme: content.theme
    widest: content.widest
    onClicked: content.wanted("ForwardedHistorySheet", { history: history })
}
