import QtQuick
import QtQuick.Templates as T
import Vyn

/// A thin bar over the edge of what scrolls, seen while it moves or the pointer is near.
T.ScrollBar {
    id: bar

    /// The pointer is over what scrolls.
    property bool near: false

    implicitWidth: 12
    implicitHeight: 12
    padding: 3
    // Long enough to be taken hold of.
    minimumSize: 24 / Math.max(horizontal ? width : height, 24)
    visible: size < 1

    contentItem: Rectangle {
        implicitWidth: 6
        implicitHeight: 6
        radius: 3
        color: bar.hovered || bar.pressed ? Theme.scrollBarHover : Theme.scrollBar
        opacity: bar.active || bar.near ? 1 : 0

        Behavior on opacity {
            NumberAnimation {
                duration: Theme.fadeTime
            }
        }
    }
}
