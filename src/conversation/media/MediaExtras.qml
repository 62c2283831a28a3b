import QtQuick
import Vyn

/// What a photo or video has besides its picture: it can be dragged away, and shows how far its download is. Nothing
/// is made for those that are only scrolled past.
Loader {
    id: extras

    required property Conversation room
    required property var media
    required property bool still
    required property bool hovered
    required property bool downloading
    readonly property bool reached: hovered && still
    property bool wanted: false

    onReachedChanged: wanted = wanted || reached
    onDownloadingChanged: wanted = wanted || downloading
    onMediaChanged: wanted = reached || downloading
    active: wanted && media !== undefined

    sourceComponent: Item {
        MessageAttachment {
            id: attachment

            room: extras.room
            media: extras.media
        }

        DraggableFile {
            parent: extras.parent
            file: attachment.file
        }

        TransferCapsule {
            transfer: attachment.transfer
        }
    }
}
