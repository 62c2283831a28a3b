import QtQuick
import Vyn

/// Messages that were forwarded as one.
ForwardedHistorySheet {
    required property MessagePages pages

    room: pages.room
    theme: pages.theme
    // A profile would stand beside the message that lies below the sheet.
    onWanted: (page, values) => page === "Link" ? room.openLink(values.link) : pages.open(page, values)
    onClosed: destroy()
}
