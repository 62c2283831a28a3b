import QtQuick
import Vyn

/// The button below the rows of a `RowList` that loads more rows.
Item {
    id: foot

    /// The title of the button, or empty if there are no more rows.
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
            // The button may disappear, and can't keep the focus then.
            if (visualFocus)
                foot.owner.takeOver();
            foot.wanted();
        }
    }
}
