import QtQuick
import Vyn

/// What may be wider than its message. Then it scrolls sideways, also with Shift and the wheel, and has a bar below it.
Flickable {
    id: area

    readonly property bool wide: contentWidth > width

    implicitHeight: contentHeight + (wide ? bar.height : 0)
    flickableDirection: Flickable.HorizontalFlick
    boundsBehavior: Flickable.StopAtBounds
    clip: wide

    ScrollBar.horizontal: ScrollBar {
        id: bar

        near: pointer.hovered
    }

    HoverHandler {
        id: pointer
    }

    WheelHandler {
        acceptedModifiers: Qt.ShiftModifier
        enabled: area.wide
        target: null
        onWheel: event => area.contentX = Math.max(0, Math.min(area.contentWidth - area.width, area.contentX - (event.angleDelta.x || event.angleDelta.y) / 2))
    }
}
