import QtQuick
import Vyn

/// Messages that were forwarded as one.
HistoryCard {
    required property MessageContent content

    theme: content.theme
    widest: content.widest
    onClicked: content.wanted("History", { history: history })
}
