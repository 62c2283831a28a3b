import QtQuick
import Vyn

/// The shadow of its parent item, which is drawn behind it.
ShadowPicture {
    enum Kind { Knob, Card, Glass, Menu, Sheet, Picture, Photo, Window }

    property int kind: Shadow.Card
    readonly property var look: Theme.shadows[kind]

    anchors.fill: parent
    z: -1
    down: look.down
    blur: look.blur
    color: look.color
}
