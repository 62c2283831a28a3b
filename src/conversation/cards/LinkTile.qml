import QtQuick
import Vyn

/// The small card of a link.
MessageCard {
    id: tile

    required property Conversation conversation
    /// The address of the picture, or empty.
    required property string picture

    pictured: drawn.loaded

    LinkPicture {
        id: drawn

        width: height
        height: parent.height
        radius: Theme.fileCardRadius
        joined: Qt.RightEdge
        conversation: tile.conversation
        source: tile.picture

        Loader {
            anchors.centerIn: parent
            active: tile.pictured && tile.style === MessageCardStyle.Movie
            sourceComponent: VideoMark {}
        }
    }
}
