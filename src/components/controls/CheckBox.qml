import QtQuick
import Vyn

/// A choice that can be made or left, with its title beside it.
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
