import QtQuick
import Vyn

/// The background of something that floats or groups items, such as a card, a menu or a sheet.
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
