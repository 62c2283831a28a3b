import QtQuick
import Vyn

/// What else than text belongs to an item of a list, such as code or a file. It stands beside the item's marker.
Item {
    id: item

    required property MessageMarkdown markdown
    required property bool quoted
    /// Text that has nothing but the marker.
    required property var marker
    /// The marker stands before what came first in the item.
    required property bool continued
    required property var parts

    width: content.x + content.width
    height: Math.max(sign.height, content.height)

    MessageText {
        id: sign

        // Beside the first line, where there are several.
        y: Math.max(0, Math.round((Math.min(content.height, 30) - height) / 2))
        visible: !item.continued
        text: item.marker
        widest: item.markdown.widest
        ink: item.markdown.ink
        size: item.markdown.size
        selectable: false
    }

    MessageMarkdown {
        id: content

        // The gap behind the marker belongs to it.
        x: sign.width
        entries: item.parts
        widest: item.markdown.widthOf(item.quoted) - x
        ink: item.markdown.ink
        linkInk: item.markdown.linkInk
        size: item.markdown.size
        selectable: item.markdown.selectable
        room: item.markdown.room
        messageId: item.markdown.messageId
        onLinkOpened: link => item.markdown.linkOpened(link)
    }
}
