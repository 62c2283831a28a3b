import QtQuick
import Vyn

/// A disc with the initials of a name, in the colour that belongs to the name unless told otherwise.
Initials {
    property real size: 40

    implicitWidth: size
    implicitHeight: size
    discColor: Theme.discs[colorIndex]
}
