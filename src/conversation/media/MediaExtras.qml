import QtQuick
import Vyn

/// Lets people drag a photo or video, and shows the progress of its download. This isn't created for pictures
/// that are only scrolled past.
Loader {
    id: extras

    required property Conversation conversation
    required property chatMediaItem media
    required property bool still
    required property bool hovered
    required property bool downloading
    readonly property bool reached: hovered && still
    property bool wanted: false

    onReachedChanged: wanted = wanted || reached
    onDownloadingChanged: wanted = wanted || downloading
    onMediaChanged: wanted = reached || downloading
    active: wanted && !media.missing

    sourceComponent: Item {
        MessageAttachment {
            id: attachment

            conversation: extras.conversation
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
