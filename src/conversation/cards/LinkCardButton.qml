import QtQuick
import Vyn

/// A card in a message that opens a link.
MessageCardButton {
    id: card

    required property MessageContent content
    required property url link
    /// The link as a text.
    required property string address
    /// The name of the site.
    required property string source
    /// The address of the picture, or empty.
    required property string picture

    width: Math.min(320, content.widest)
    Accessible.description: source
    Tooltip.text: address
    onClicked: content.wanted("LinkPage", { link: link })
}
