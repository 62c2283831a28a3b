import QtQuick
import Vyn

/// A check box with a title.
ChoiceControl {
    id: control

    implicitWidth: Math.max(indicator.width, contentItem.implicitWidth)
    implicitHeight: Math.max(indicator.implicitHeight, contentItem.implicitHeight)
    spacing: 10

    indicator: ChoiceMark {
        choice: control
        size: 18
        corners: 4
        chosen: "checkmark.square.fill"
        open: "square"
    }

    contentItem: ChoiceTitle {
        choice: control
    }

    ButtonKeys {}
}
