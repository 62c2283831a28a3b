import QtQuick
import Vyn

/// Asks where messages shall go.
ForwardSheet {
    required property MessagePages pages

    store: pages.store
    room: pages.room
    onForwarded: pages.selection.end()
    onClosed: destroy()
}
