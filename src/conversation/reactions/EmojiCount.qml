import QtQuick
import Vyn

/// An emoji, followed by a number.
Item {
    id: pair

    required property string emoji
    /// 0 hides the number.
    required property int count
    property alias emojiSize: picture.font.pixelSize
    property alias style: number.style
    property alias weight: number.font.weight
    property alias color: number.color

    implicitWidth: Math.ceil(picture.implicitWidth + (count > 0 ? 4 + number.implicitWidth : 0))
    implicitHeight: number.implicitHeight

    Label {
        id: picture

        anchors.verticalCenter: parent.verticalCenter
        // In the font of the text, emoji with a selector for the coloured form would have no colour.
        font.family: pair.emoji.includes("\ufe0f") ? Theme.emojiFamily : Theme.textFamily
        text: pair.emoji
        Accessible.ignored: true
    }

    Label {
        id: number

        anchors.right: parent.right
        visible: pair.count > 0
        text: pair.count
        Accessible.ignored: true
    }
}
