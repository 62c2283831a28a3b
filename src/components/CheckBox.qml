import QtQuick
import QtQuick.Templates as T
import Vyn

/// A choice that can be made or left, with its title beside it.
T.CheckBox {
    id: control

    implicitWidth: Math.max(indicator.width, contentItem.implicitWidth)
    implicitHeight: Math.max(indicator.implicitHeight, contentItem.implicitHeight)
    spacing: 10
    focusPolicy: Qt.TabFocus
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1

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

    ReturnPresses {}
}
