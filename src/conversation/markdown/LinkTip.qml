import QtQuick
import Vyn

/// The tooltip for the link under the mouse. It shows the address, unless that is the link's text.
Item {
    id: tip

    required property string address
    required property HoverHandler hover

    x: hover.point.position.x
    y: hover.point.position.y - height / 2
    height: 16
    Tooltip.text: address
    onAddressChanged: {
        tip.Tooltip.hide();
        if (address !== "")
            tip.Tooltip.showSoon();
    }
}
