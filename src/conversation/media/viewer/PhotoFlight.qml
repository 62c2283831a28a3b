import QtQuick
import Vyn

/// Animates a photo between a chat and the viewer, above all windows. All positions are screen coordinates.
Window {
    id: flight

    /// A QImage.
    required property var picture
    /// The area that the animation needs.
    required property rect area
    required property rect photo
    /// The visible part of the photo at the start. At the end, the whole photo is visible.
    required property rect visiblePart
    property rect target: photo
    /// The geometry of the viewer that opens around the photo, or empty.
    property rect viewer
    property bool flying: false
    property bool landed: false
    property real way

    function between(from: rect, to: rect): rect {
        const at = (start, end) => start + (end - start) * way;
        return Qt.rect(at(from.x, to.x), at(from.y, to.y), at(from.width, to.width), at(from.height, to.height));
    }

    flags: Qt.ToolTip | Qt.FramelessWindowHint | Qt.WindowTransparentForInput | Qt.WindowDoesNotAcceptFocus
    x: area.x
    y: area.y
    width: area.width
    height: area.height
    color: "transparent"

    NumberAnimation {
        target: flight
        property: "way"
        running: flight.flying
        to: 1
        duration: 220
        easing.type: Easing.BezierSpline
        easing.bezierCurve: [0.22, 0.8, 0.25, 1, 1, 1]
    }

    Item {
        anchors.fill: parent
        opacity: flight.landed ? 0 : 1
        // Fade everything as one picture. Otherwise, the background would be visible through the photo.
        layer.enabled: opacity < 1

        Behavior on opacity {
            NumberAnimation {
                duration: 90
            }
        }

        Rectangle {
            readonly property rect place: flight.between(flight.photo, flight.viewer)

            x: place.x - flight.area.x
            y: place.y - flight.area.y
            width: place.width
            height: place.height
            visible: flight.viewer.width > 0
            radius: Theme.sheetRadius
            color: Theme.content
        }

        Item {
            id: part

            readonly property rect place: flight.between(flight.visiblePart, flight.target)

            x: place.x - flight.area.x
            y: place.y - flight.area.y
            width: place.width
            height: place.height
            clip: true

            ShownPicture {
                readonly property rect place: flight.between(flight.photo, flight.target)

                x: place.x - part.place.x
                y: place.y - part.place.y
                width: place.width
                height: place.height
                picture: flight.picture
            }
        }
    }
}
