import QtQuick
import Vyn

/// A small card in a chat that opens something, with an icon for its kind.
MessageCardButton {
    id: card

    required property string title
    property string subtitle
    /// A MessageCardStyle.Kind.
    required property int style
    /// A low card that is as wide as possible.
    property bool compact: false
    /// A picture covers the icon.
    property bool pictured: false
    readonly property color tint: Theme.cardTints[style]
    readonly property var symbols: ["safari", "music.note", "play.fill", "mappin.and.ellipse", "square.grid.2x2.fill", "text.quote", "doc.richtext"]

    implicitWidth: 310
    implicitHeight: compact ? 46 : 80
    text: title
    Accessible.description: subtitle

    // Only rounded at the corners of the card.
    Item {
        id: artwork

        width: height
        height: parent.height
        clip: true

        Rectangle {
            width: parent.width + radius
            height: parent.height
            radius: Theme.fileCardRadius
            color: Qt.rgba(card.tint.r, card.tint.g, card.tint.b, 0.15)
        }

        Icon {
            anchors.centerIn: parent
            visible: !card.pictured
            size: card.compact ? 20 : 30
            name: card.symbols[card.style]
            color: card.tint
        }
    }

    BoxLayout {
        x: artwork.width + (card.compact ? Theme.space10 : Theme.space12)
        width: parent.width - x - Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space4

        HighlightedLabel {
            width: parent.width
            height: implicitHeight
            style: Label.Headline
            maximumLineCount: card.compact ? 1 : 2
            text: card.title
        }

        Label {
            width: parent.width
            height: text ? undefined : 0
            style: Label.Caption
            color: Theme.secondary
            elide: Text.ElideMiddle
            text: card.subtitle === card.title ? "" : card.subtitle
            Accessible.ignored: true
        }
    }
}
