import QtQuick
import Vyn

/// The small card of a link without known details.
LinkTile {
    required property MessageContent content
    required property url link
    required property string address
    required property string source

    width: Math.min(implicitWidth, content.widest)
    conversation: content.conversation
    Tooltip.text: address
    onClicked: content.wanted("LinkPage", { link: link })
}
