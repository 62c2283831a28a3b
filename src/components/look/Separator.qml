import QtQuick
import Vyn

/// A thin line between rows, or between columns when it stands upright.
Rectangle {
    property bool upright: false

    implicitWidth: upright ? 1 : 100
    implicitHeight: upright ? 100 : 1
    color: Theme.separator
}
