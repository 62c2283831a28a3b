import QtQuick
import Vyn

/// A sticker that is being sent.
StickerPicture {
    required property MessageContent content
    required property string url

    width: 142
    height: 142
    source: url
    Accessible.role: Accessible.Graphic
    Accessible.name: qsTr("Sticker")
}
