import QtQuick
import QtQuick.Templates as T
import Vyn

/// A radio button with a title.
T.RadioButton {
    id: control

    implicitWidth: Math.max(indicator.width, contentItem.implicitWidth)
    implicitHeight: Math.max(indicator.implicitHeight, contentItem.implicitHeight)
    spacing: 10
    focusPolicy: Qt.TabFocus
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1

    indicator: ChoiceMark {
        choice: control
        size: 20
        chosen: "checkmark.circle.fill"
        open: "circle"
    }

    contentItem: ChoiceTitle {
        choice: control
    }

    ButtonKeys {}
}
