import QtQuick
import Vyn

/// One photo or video of the viewer, with its controls.
FocusScope {
    id: canvas

    required property ChatMediaWindow viewer
    /// One of the viewer's `pages`.
    required property var page
    readonly property bool fullScreen: viewer.fullScreen
    readonly property ViewerPhoto photo: content.item as ViewerPhoto
    /// All of the photo, in the canvas.
    readonly property rect photoPlace: photo ? Qt.rect(content.x + photo.picturePlace.x, content.y + photo.picturePlace.y, photo.picturePlace.width, photo.picturePlace.height) : Qt.rect(0, 0, 0, 0)
    readonly property bool showsControls: viewer.controlsVisible || overControls.hovered
        || ((content.item as ViewerVideo)?.showsControls ?? false)

    onFullScreenChanged: {
        if (photo)
            photo.zoomTo(1);
    }

    Rectangle {
        anchors.fill: content
        color: Theme.mediaRoom
    }

    Loader {
        id: content

        anchors.fill: parent
        anchors.margins: canvas.fullScreen ? 0 : 5
        anchors.topMargin: canvas.fullScreen ? 0 : 36
        focus: true
        sourceComponent: canvas.page.video ? videoPage : photoPage
    }

    // Round corners, in the colour of the window around them.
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
            room: canvas.page.room
            media: canvas.page.media
            name: canvas.page.name
        }
    }

    Component {
        id: videoPage

        ViewerVideo {
            focus: true
            room: canvas.page.room
            media: canvas.page.media
            onCancelled: canvas.viewer.close()
        }
    }

    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        y: !canvas.fullScreen ? 0 : canvas.page.video ? 64 : parent.height - 64 - height
        width: canvas.fullScreen ? controls.implicitWidth : parent.width
        height: controls.implicitHeight
        enabled: canvas.showsControls
        opacity: canvas.showsControls ? 1 : 0

        Behavior on opacity {
            NumberAnimation {
                duration: Theme.pageTime
                easing.type: Easing.OutQuad
            }
        }

        HoverHandler {
            id: overControls

            enabled: canvas.fullScreen
        }

        MediaViewerControls {
            id: controls

            anchors.fill: parent
            viewer: canvas.viewer
            page: canvas.page
            zoom: canvas.photo?.zoom ?? 1
            onZoomWanted: factor => canvas.photo.zoomTo(factor)
        }
    }

    AttachmentPages {
        anchors.fill: parent
        room: canvas.page.room
    }
}
