import QtQuick
import Vyn

/// The picture of a linked page, in its card.
CardArtwork {
    id: artwork

    required property LinkCardButton card
    readonly property alias failed: drawn.failed

    loaded: drawn.loaded

    LinkPicture {
        id: drawn

        anchors.fill: parent
        radius: artwork.radius
        joined: artwork.joined ? Qt.BottomEdge : 0
        conversation: artwork.card.content.conversation
        source: artwork.card.picture
    }
}
