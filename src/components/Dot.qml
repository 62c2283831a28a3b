import QtQuick
import Vyn

/// A small disc that marks a state by its colour.
Rectangle {
    implicitWidth: 8
    implicitHeight: 8
    radius: height / 2
    color: Theme.accentFill
}
