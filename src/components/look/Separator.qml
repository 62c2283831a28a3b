import QtQuick
import Vyn

/// A thin line between rows, or between columns if it is `upright`.
Item {
    id: separator

    property bool upright: false
    property alias color: line.color

    implicitWidth: upright ? 1 : 100
    implicitHeight: upright ? 100 : 1

    Rectangle {
        id: line

        // Use whole device pixels, so that all lines are equally thin at a scale of 150 %, too.
        readonly property real thickness: Math.max(1, Math.floor(Screen.devicePixelRatio)) / Screen.devicePixelRatio

        width: separator.upright ? thickness : separator.width
        height: separator.upright ? separator.height : thickness
        color: Theme.separator
    }
}
