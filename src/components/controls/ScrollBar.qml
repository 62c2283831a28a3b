import QtQuick
import QtQuick.Templates as T
import Vyn

/// A thin scroll bar over the edge of a view. It is visible while the view scrolls or the mouse is near.
T.ScrollBar {
    id: bar

    /// The mouse is over the view that scrolls.
    property bool near: false

    implicitWidth: 12
    implicitHeight: 12
    padding: 3
    // Long enough to be dragged with the mouse.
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
