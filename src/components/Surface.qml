import QtQuick
import Vyn

/// The plate under something that floats or groups: a card, a piece of glass, a menu, a sheet.
Item {
    id: surface

    enum Material { Card, Glass, Menu, Popover, Sheet }

    property int material: Surface.Card
    property real radius: [Theme.cardRadius, height / 2, Theme.menuRadius, Theme.popoverRadius, Theme.sheetRadius][material]
    property bool shadow: true

    Shadow {
        kind: [Shadow.Card, Shadow.Glass, Shadow.Menu, Shadow.Menu, Shadow.Sheet][surface.material]
        radius: surface.radius
        visible: surface.shadow
    }

    Rectangle {
        anchors.fill: parent
        radius: surface.radius
        color: surface.material === Surface.Card ? Theme.card : surface.material === Surface.Glass ? Theme.glass : Theme.popover
        border.width: 1
        border.color: surface.material === Surface.Card ? Theme.separator : surface.material === Surface.Glass ? Theme.glassEdge : Theme.popoverEdge
    }
}
