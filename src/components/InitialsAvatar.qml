import QtQuick
import Vyn

/// A disc with the initials of a name, in the colour that belongs to the name.
Initials {
    property real size: 40

    implicitWidth: size
    implicitHeight: size
    discColor: Theme.discs[colorIndex]

    Label {
        anchors.centerIn: parent
        font.pixelSize: parent.size * (parent.letters.length < 2 ? 0.41 : 0.34)
        font.weight: Font.DemiBold
        font.letterSpacing: 0
        color: "#FFFFFF"
        text: parent.letters
    }
}
