import QtQuick
import Vyn

/// The shadow below something that floats. It fills its parent and lies behind it.
ShadowPicture {
    enum Kind { Knob, Card, Glass, Menu, Sheet }

    property int kind: Shadow.Card

    anchors.fill: parent
    z: -1
    down: [1, 2, 2, 8, 14][kind]
    blur: [3, 5, 7, 18, 30][kind]
    color: (Theme.dark ? ["#40000000", "#2E000000", "#61000000", "#80000000", "#99000000"]
                       : ["#40000000", "#0D000000", "#1A121A33", "#2E0D1429", "#420D1429"])[kind]
}
