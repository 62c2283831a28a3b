import QtQuick
import Vyn

/// The map around a person who is moving. It follows them until the map is moved by hand.
MapView {
    id: map

    required property LiveLocationViewer viewer
    required property string name
    readonly property bool inexact: viewer.approximate && viewer.accuracy > 0

    dark: Theme.dark
    radius: Theme.sheetRadius
    latitude: viewer.latitude
    longitude: viewer.longitude
    metres: Math.max(3 * viewer.accuracy, 800)

    DragHandler {
        property point before

        target: null
        onActiveChanged: before = Qt.point(0, 0)
        onTranslationChanged: {
            map.move(translation.x - before.x, translation.y - before.y);
            before = Qt.point(translation.x, translation.y);
        }
    }

    WheelHandler {
        onWheel: event => map.zoom(Math.pow(2, event.angleDelta.y / 480), Qt.point(event.x, event.y))
    }

    Rectangle {
        x: map.mark.x - width / 2
        y: map.mark.y - height / 2
        width: 2 * map.viewer.accuracy * map.scale
        height: width
        radius: width / 2
        visible: map.inexact
        color: Qt.rgba(Theme.accentFill.r, Theme.accentFill.g, Theme.accentFill.b, 0.16)
        border.width: 1
        border.color: Theme.accentFill
    }

    Rectangle {
        x: Math.round(map.mark.x - width / 2)
        y: Math.round(map.mark.y - height / 2)
        width: 21
        height: 21
        radius: width / 2
        visible: !map.inexact
        color: "#FFFFFF"
        Accessible.role: Accessible.Graphic
        Accessible.name: map.name

        Shadow {
            kind: Shadow.Knob
            radius: parent.radius
        }

        Rectangle {
            anchors.centerIn: parent
            width: 17
            height: 17
            radius: width / 2
            color: Theme.accentFill
        }
    }

    Surface {
        anchors.right: parent.right
        anchors.rightMargin: 12
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 12
        width: 32
        height: 64
        material: Surface.Glass

        RoundButton {
            size: 32
            glass: false
            text: qsTr("Zoom In")
            icon.name: "plus"
            onClicked: map.zoom(2)
        }

        Separator {
            x: 6
            y: 32
            width: 20
        }

        RoundButton {
            y: 32
            size: 32
            glass: false
            text: qsTr("Zoom Out")
            icon.name: "minus"
            onClicked: map.zoom(0.5)
        }
    }
}
