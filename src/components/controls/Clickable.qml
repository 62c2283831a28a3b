import QtQuick
import QtQuick.Templates as T
import Vyn

/// What all buttons share: Space and Return press them, a click with the mouse leaves the keyboard where it is.
T.Button {
    id: control

    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity

    ButtonKeys {}
}
