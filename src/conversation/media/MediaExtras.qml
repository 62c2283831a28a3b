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
    readonly property bool reached: hovered && still
    property bool wanted: false

    onReachedChanged: wanted = wanted || reached
    onMediaChanged: wanted = reached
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

        Surface {
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: Theme.space6
            width: transfer.width + 2 * Theme.space8
            height: 26
            visible: attachment.transfer !== null
            material: Surface.Glass
            shadow: false

            TransferControl {
                id: transfer

                anchors.centerIn: parent
                transfer: attachment.transfer
                label: qsTr("download")
            }
        }
    }
}
