import QtQuick
import Vyn

/// The plate under something that floats or groups: a card, a piece of glass, a menu, a sheet.
Item {
    id: surface

    enum Material { Card, Glass, Menu, Popover, Sheet }

    property int material: Surface.Card
    readonly property var look: Theme.materials[material]
    property real radius: look.radius ?? height / 2
    property bool shadow: true

    Shadow {
        kind: surface.look.shadow
        radius: surface.radius
        visible: surface.shadow
    }

    Rectangle {
        anchors.fill: parent
        radius: surface.radius
        color: surface.look.fill
        border.width: 1
        border.color: surface.look.edge
    }
}
