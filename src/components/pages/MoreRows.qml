import QtQuick
import Vyn

/// The way to further rows, below those of a `RowList`.
Item {
    id: foot

    /// Empty where there are no more.
    property alias text: button.text
    readonly property RowList owner: ListView.view?.parent as RowList

    signal wanted

    width: owner?.width ?? 0
    height: button.visible ? button.height + 2 * button.y : 0

    Button {
        id: button

        x: Theme.space10
        y: Theme.space8
        width: parent.width - 2 * x
        visible: text !== ""
        onClicked: {
            // It can't stay on a button that goes.
            if (visualFocus)
                foot.owner.takeOver();
            foot.wanted();
        }
    }
}
