import QtQuick
import Vyn

/// Where the link under the pointer leads, unless its words say so.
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
