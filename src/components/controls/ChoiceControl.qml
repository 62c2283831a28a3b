import QtQuick
import QtQuick.Templates as T
import Vyn

/// What a switch and a check box share. They show `checked` as whoever uses them says, and change nothing by
/// themselves: `toggled` tells that the person wants the other state.
T.CheckBox {
    id: control

    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1
    nextCheckState: () => checkState
    onClicked: toggled()
}
