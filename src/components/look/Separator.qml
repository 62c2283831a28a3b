import QtQuick
import Vyn

/// A thin line between rows, or between columns when it stands upright.
Item {
    id: separator

    property bool upright: false
    property alias color: line.color

    implicitWidth: upright ? 1 : 100
    implicitHeight: upright ? 100 : 1

    Rectangle {
        id: line

        // All are equally thin, also where the screen is enlarged by half.
        readonly property real thickness: Math.max(1, Math.floor(Screen.devicePixelRatio)) / Screen.devicePixelRatio

        width: separator.upright ? thickness : separator.width
        height: separator.upright ? separator.height : thickness
        color: Theme.separator
    }
}
