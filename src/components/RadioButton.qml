import QtQuick
import Vyn

/// One of several choices that exclude each other, with its title beside it.
ChoiceControl {
    id: control

    implicitWidth: Math.max(indicator.width, contentItem.implicitWidth)
    implicitHeight: Math.max(indicator.implicitHeight, contentItem.implicitHeight)
    spacing: 10
    Accessible.role: Accessible.RadioButton
    Accessible.onRoleChanged: Accessible.role = Accessible.RadioButton

    indicator: ChoiceMark {
        choice: control
        size: 20
        chosen: "checkmark.circle.fill"
        open: "circle"
    }

    contentItem: ChoiceTitle {
        choice: control
    }

    ReturnPresses {}
}
