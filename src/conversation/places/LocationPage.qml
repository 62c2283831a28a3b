import QtQuick
import Vyn

/// Shows the live location of a message's sender.
LiveLocationSheet {
    required property MessagePages pages

    room: pages.room
    onClosed: destroy()
}
