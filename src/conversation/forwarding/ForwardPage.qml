import QtQuick
import Vyn

/// Opens the sheet to forward messages.
ForwardSheet {
    required property MessagePages pages

    store: pages.store
    room: pages.room
    onForwarded: pages.selection.end()
    onClosed: destroy()
}
