import QtQuick
import Vyn

/// A link to a place on a map.
LinkCardButton {
    id: card

    required property string title
    required property string detail
    /// It has a picture.
    required property bool pictured

    height: words.y + words.implicitHeight
    text: title

    LinkArtwork {
        id: artwork

        width: parent.width
        height: card.pictured ? implicitHeight : 0
        visible: card.pictured
        card: card
        symbol: "map"
        ratio: 2.15
    }

    PlaceLinkPreviewSegmentView {
        id: words

        y: artwork.height
        width: parent.width
        title: card.title
        subtitle: card.detail
        source: card.source
    }
}
