import QtQuick
import QtQuick.Templates as T
import Vyn

/// A photo that fits into its page. It can be zoomed to six times that size, and then scrolls.
FocusScope {
    id: view

    required property Conversation conversation
    required property chatMediaItem media
    required property string name
    /// Its number among the other items, as a text.
    required property string place
    property real zoom: 1
    /// Text in the photo is selected.
    readonly property bool hasSelection: words.selection.bars.length > 0
    /// The position of the whole photo on the page, including parts that are out of view.
    readonly property rect picturePlace: Qt.rect(frame.x - area.contentX, frame.y - area.contentY, frame.width, frame.height)

    function scroll(right: real, down: real) {
        area.contentX = Math.max(0, Math.min(area.contentX + right, area.contentWidth - area.width));
        area.contentY = Math.max(0, Math.min(area.contentY + down, area.contentHeight - area.height));
    }

    function zoomTo(factor: real) {
        zoomAt(factor, Qt.point(width / 2, height / 2));
    }

    /// Zooms while keeping the point at `place` in its position.
    function zoomAt(factor: real, place: point) {
        const next = Math.max(1, Math.min(factor, 6));
        const growth = next / zoom - 1;
        zoom = next;
        scroll((area.contentX + place.x) * growth, (area.contentY + place.y) * growth);
    }

    Accessible.role: Accessible.Graphic
    Accessible.name: name + " " + place
    Keys.onUpPressed: scroll(0, -60)
    Keys.onDownPressed: scroll(0, 60)
    // Without a modifier, these keys show other photos.
    Keys.onLeftPressed: scroll(-60, 0)
    Keys.onRightPressed: scroll(60, 0)

    ViewedPhoto {
        id: photo

        conversation: view.conversation
        media: view.media
        space: Qt.size(area.contentWidth * view.Screen.devicePixelRatio, area.contentHeight * view.Screen.devicePixelRatio)
    }

    Flickable {
        id: area

        anchors.fill: parent
        contentWidth: width * view.zoom
        contentHeight: height * view.zoom
        boundsBehavior: Flickable.StopAtBounds
        interactive: view.zoom > 1
        clip: true

        T.ScrollBar.horizontal: ScrollBar {}
        T.ScrollBar.vertical: ScrollBar {}

        Item {
            id: frame

            readonly property real fitting: Math.min(area.contentWidth / Math.max(picture.implicitWidth, 1), area.contentHeight / Math.max(picture.implicitHeight, 1))

            /// Fills the space if only rounding is missing, a pixel or two. Otherwise, a line of the
            /// background would be visible.
            function filled(extent: real, space: real): real {
                return space - extent <= 2 * view.zoom ? space : Math.ceil(extent);
            }

            anchors.centerIn: parent
            width: filled(picture.implicitWidth * fitting, area.contentWidth)
            height: filled(picture.implicitHeight * fitting, area.contentHeight)

            ShownPicture {
                id: picture

                anchors.fill: parent
                picture: photo.picture
            }

            Loader {
                anchors.fill: parent
                active: photo.moving
                sourceComponent: MediaPicture {
                    conversation: view.conversation
                    media: view.media
                    hasBackground: true
                    moves: !Theme.reducedMotion
                }
            }

            PhotoTextView {
                id: words

                anchors.fill: parent
                conversation: view.conversation
                media: view.media
                loaded: photo.loaded && !photo.moving
            }
        }

        // Zooms by Ctrl and the mouse wheel, or by Ctrl and scrolling on a touchpad. The parent of these handlers is
        // the content, which scrolls.
        WheelHandler {
            acceptedModifiers: Qt.ControlModifier
            target: null
            onWheel: event => view.zoomAt(view.zoom * Math.pow(2, event.angleDelta.y / 480), area.contentItem.mapToItem(view, point.position))
        }

        TapHandler {
            onTapped: words.selection.clear()
            onDoubleTapped: point => view.zoomAt(view.zoom === 1 ? 2 : 1, area.contentItem.mapToItem(view, point.position))
        }
    }

    PinchHandler {
        property real start: 1

        target: null
        onActiveChanged: start = view.zoom
        onActiveScaleChanged: {
            if (active)
                view.zoomAt(start * activeScale, centroid.position);
        }
    }

    Spinner {
        anchors.centerIn: parent
        size: 20
        visible: picture.implicitWidth === 0 && !photo.failed
        color: Theme.mediaInk
    }

    IconNote {
        anchors.centerIn: parent
        visible: picture.implicitWidth === 0 && photo.failed
        iconName: "photo"
        ink: Theme.mediaInk
        text: qsTr("Image unavailable")
    }

    Button {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.margins: Theme.space16
        visible: photo.failed
        kind: Button.Glass
        icon.name: "arrow.clockwise"
        text: qsTr("Retry original")
        onClicked: photo.retry()
    }
}
