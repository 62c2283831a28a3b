import QtQuick
import Vyn

/// Opens messages that were forwarded as one.
ForwardedHistorySheet {
    required property MessagePages pages

    store: pages.store
    room: pages.room
    theme: pages.theme
    onWanted: (page, values) => pages.open(page, values)
    onClosed: destroy()
}
