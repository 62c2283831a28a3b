import QtQuick
import Vyn

/// The content of a list item that isn't text, such as code or a file, with the item's marker before it.
Item {
    id: item

    required property MessageMarkdown markdown
    required property bool quoted
    /// A `StyledText` that only contains the marker.
    required property var marker
    /// An earlier part of the item already shows the marker.
    required property bool continued
    required property var parts

    width: content.x + content.width
    height: Math.max(sign.height, content.height)

    MessageText {
        id: sign

        // Beside the first line of the content.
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

        // The marker's width includes the gap after it.
        x: sign.width
        entries: item.parts
        widest: item.markdown.widthOf(item.quoted) - x
        ink: item.markdown.ink
        linkInk: item.markdown.linkInk
        size: item.markdown.size
        selectable: item.markdown.selectable
        conversation: item.markdown.conversation
        messageId: item.markdown.messageId
        onLinkOpened: link => item.markdown.linkOpened(link)
    }
}
