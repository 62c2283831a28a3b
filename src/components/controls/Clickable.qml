import QtQuick
import QtQuick.Templates as T
import Vyn

/// What all buttons share: Space and Return press them, a click with the mouse leaves the keyboard where it is.
T.Button {
    id: control

    /// Where it stands for one thing after another with the same words: a double click stays with the first.
    property var actsOn

    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity

    ButtonKeys {}
}
