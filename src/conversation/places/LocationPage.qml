import QtQuick
import Vyn

/// Where the sender of a message is now.
LiveLocationSheet {
    required property MessagePages pages

    room: pages.room
    onClosed: destroy()
}
