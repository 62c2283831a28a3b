import QtQuick
import Vyn

/// A link to a place on a map.
LinkCardButton {
    id: card

    required property string title
    required property string detail
    /// It has a picture, or may get one.
    required property bool pictured
    readonly property bool showsPicture: pictured && !artwork.failed

    height: words.y + words.implicitHeight
    text: title

    LinkArtwork {
        id: artwork

        width: parent.width
        // Hidden, it keeps its size: with another one it would try again.
        height: implicitHeight
        visible: card.showsPicture
        card: card
        symbol: "map"
        ratio: 2.15
    }

    PlaceLinkPreviewSegmentView {
        id: words

        y: card.showsPicture ? artwork.height : 0
        width: parent.width
        title: card.title
        subtitle: card.detail
        source: card.source
    }
}
