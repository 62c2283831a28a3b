import QtQuick
import QtQuick.Templates as T
import Vyn

/// Base type of `Switch` and `CheckBox`. A click only emits `toggled`. It doesn't change `checked`, which has
/// to be set or bound by the view that uses the control.
T.CheckBox {
    id: control

    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1
    nextCheckState: () => checkState
    onClicked: toggled()
}
