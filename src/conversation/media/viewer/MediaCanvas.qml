import QtQuick
import Vyn

/// One photo or video of the viewer.
FocusScope {
    id: canvas

    required property ChatMediaWindow viewer
    /// One of the viewer's `pages`.
    required property var page
    readonly property bool fullScreen: viewer.fullScreen
    readonly property ViewerPhoto photo: content.item as ViewerPhoto
    /// The position of the whole photo in the canvas.
    readonly property rect photoPlace: photo ? Qt.rect(content.x + photo.picturePlace.x, content.y + photo.picturePlace.y, photo.picturePlace.width, photo.picturePlace.height) : Qt.rect(0, 0, 0, 0)
    /// The controls of a video are visible, so that those of the viewer should be, too.
    readonly property bool showsControls: (content.item as ViewerVideo)?.showsControls ?? false

    onFullScreenChanged: {
        if (photo)
            photo.zoomTo(1);
    }

    Keys.onMenuPressed: menu.createObject(canvas).popup(canvas, content.x + Theme.space16, content.y + Theme.space16)

    MessageAttachment {
        id: attachment

        conversation: canvas.page.conversation
        media: canvas.page.media
    }

    AttachmentEntries {
        id: file

        conversation: canvas.page.conversation
        media: canvas.page.media
    }

    Component {
        id: menu

        EntriesMenu {
            source: file
        }
    }

    Shortcut {
        sequence: "Ctrl+C"
        enabled: !(canvas.photo?.hasSelection ?? false)
        onActivated: attachment.copy()
    }

    Rectangle {
        anchors.fill: content
        color: Theme.mediaBackground

        // Below the text of the photo, which has its own menu.
        MouseArea {
            anchors.fill: parent
            acceptedButtons: Qt.RightButton
            onClicked: menu.createObject(canvas).popup()
        }
    }

    Loader {
        id: content

        anchors.fill: parent
        anchors.margins: canvas.fullScreen ? 0 : 5
        anchors.topMargin: canvas.fullScreen ? 0 : 36
        focus: true
        sourceComponent: canvas.page.video ? videoPage : photoPage
    }

    // Covers the corners with the window's colour, so that they look round.
    Rectangle {
        anchors.fill: content
        anchors.margins: -6
        visible: !canvas.fullScreen
        radius: Theme.windowRadius + 6
        color: "transparent"
        border.width: 6
        border.color: Theme.content
    }

    Component {
        id: photoPage

        ViewerPhoto {
            focus: true
            conversation: canvas.page.conversation
            media: canvas.page.media
            name: canvas.page.name
            place: qsTr("%1 of %2").arg(canvas.viewer.index + 1).arg(canvas.viewer.count)
        }
    }

    Component {
        id: videoPage

        ViewerVideo {
            focus: true
            conversation: canvas.page.conversation
            media: canvas.page.media
            onCancelled: canvas.viewer.close()
        }
    }

    AttachmentPages {
        anchors.fill: parent
        conversation: canvas.page.conversation
    }
}
