import QtQuick
import Vyn

/// A link to a place on a map.
LinkCardButton {
    id: card

    required property string title
    required property string detail
    /// There is a picture, or there may be one later.
    required property bool pictured
    readonly property bool showsPicture: pictured && !artwork.failed

    height: words.y + words.implicitHeight
    text: title

    LinkArtwork {
        id: artwork

        width: parent.width
        // Keep the size while the picture is hidden, because a new size would load it again.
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
