import QtQuick
import Vyn

/// Messages that were forwarded as one.
HistoryCard {
    required property MessageContent content

    theme: content.theme
    widest: content.widest
    onClicked: content.historyOpened(history)
}
