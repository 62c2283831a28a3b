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

    SidewaysWheel {
        flickable: area
        acceptedModifiers: Qt.ShiftModifier
    }
}
