import QtQuick
import Vyn

/// The plate of a form's field, whose edge tells whether it is edited or wrong.
Rectangle {
    property bool edited: false
    property bool wrong: false

    radius: Theme.fieldRadius
    color: Theme.fieldFill
    border.width: edited || wrong ? 2 : 1
    border.color: wrong ? Theme.red : edited ? Theme.fieldFocus : Theme.fieldEdge
}
