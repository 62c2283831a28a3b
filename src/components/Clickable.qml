import QtQuick
import QtQuick.Templates as T
import Vyn

/// What all buttons share: Space and Return press them, a click with the mouse leaves the keyboard where it is.
T.Button {
    id: control

    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.name: text

    Keys.onReturnPressed: event => pressKey(event)
    Keys.onEnterPressed: event => pressKey(event)

    function pressKey(event: var) {
        if (!event.isAutoRepeat)
            click();
    }
}
