import QtQuick
import QtQuick.Templates as T
import Vyn

/// Base type of all buttons. Space and Return press them, and a click with the mouse doesn't move the focus.
T.Button {
    id: control

    /// What the button acts on, if it is reused for one thing after another with the same text. A double
    /// click then only presses it for the first one.
    property var actsOn

    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity

    ButtonKeys {}
}
