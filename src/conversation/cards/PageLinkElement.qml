import QtQuick
import Vyn

/// The card of a web page, with its picture and description.
LinkCardButton {
    id: card

    required property string title
    required property string detail
    /// The page has a picture.
    required property bool pictured

    height: artwork.height + caption.implicitHeight
    text: title

    LinkArtwork {
        id: artwork

        width: parent.width
        height: card.pictured ? implicitHeight : 0
        visible: card.pictured
        card: card
        symbol: "safari"
        ratio: 1.91
    }

    LinkCardCaptionView {
        id: caption

        y: artwork.height
        width: parent.width
        source: card.source
        title: card.title
        detail: card.detail
    }
}
