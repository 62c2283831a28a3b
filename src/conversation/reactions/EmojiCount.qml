import QtQuick
import Vyn

/// An emoji, and a number behind it.
Item {
    id: pair

    required property string emoji
    /// 0 shows none.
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
        // The text's own typeface has plain forms of those that must be asked for colour.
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
