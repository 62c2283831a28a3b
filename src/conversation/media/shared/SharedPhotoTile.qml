import QtQuick
import Vyn

/// A photo in a grid, fitted into its tile without cropping.
Clickable {
    id: tile

    required property Conversation conversation
    required property chatMediaItem media
    /// The size of the photo, of which only the proportions matter.
    required property size pictureSize
    readonly property real fitted: Math.min(width / pictureSize.width, height / pictureSize.height)

    opacity: down ? Theme.pressedOpacity : 1
    text: qsTr("Open photo")

    background: Rectangle {
        radius: Theme.fileCardRadius
        color: Theme.codeFill
    }

    contentItem: Item {
        MediaPicture {
            id: image

            anchors.centerIn: parent
            width: Math.round(tile.pictureSize.width * tile.fitted)
            height: Math.round(tile.pictureSize.height * tile.fitted)
            // The photo only has round corners where it reaches those of the tile.
            radius: Math.max(0, Theme.fileCardRadius - Math.max(tile.width - width, tile.height - height) / 2)
            hasBackground: true
            conversation: tile.conversation
            media: tile.media
        }

        Spinner {
            anchors.centerIn: parent
            visible: !image.loaded && !image.failed
        }

        Icon {
            anchors.centerIn: parent
            visible: image.failed
            size: 22
            name: "photo.badge.exclamationmark"
            color: Theme.secondary
        }
    }

    FocusRing {
        around: Theme.fileCardRadius
        visible: tile.visualFocus
    }
}
