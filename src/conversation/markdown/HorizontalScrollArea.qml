import QtQuick
import Vyn

/// Contains items that may be wider than the message. Then they scroll horizontally, by the scroll bar or by
/// Shift and the mouse wheel.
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

    HorizontalWheel {
        flickable: area
        acceptedModifiers: Qt.ShiftModifier
    }
}
