import QtQuick
import Vyn

/// A disc with the initials of a name. By default, the name determines the colour.
Initials {
    property real size: 40

    implicitWidth: size
    implicitHeight: size
    discColor: Theme.discs[colorIndex]
}
