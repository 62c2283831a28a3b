import QtQuick
import Vyn

/// The background of a form's field. Its border shows whether the field is being edited or has an error.
Rectangle {
    property bool edited: false
    property bool wrong: false

    radius: Theme.fieldRadius
    color: Theme.fieldFill
    border.width: edited || wrong ? 2 : 1
    border.color: wrong ? Theme.red : edited ? Theme.fieldFocus : Theme.fieldEdge
}
