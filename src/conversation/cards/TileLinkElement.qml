import QtQuick
import Vyn

/// A link of which little is known.
LinkTile {
    required property MessageContent content
    required property url link
    required property string address
    required property string source

    width: Math.min(implicitWidth, content.widest)
    room: content.room
    Tooltip.text: address
    onClicked: content.wanted("Link", { link: link })
}
