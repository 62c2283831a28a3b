import QtQuick
import Vyn

/// A time or another number that changes while one looks at it. All its digits are equally wide, so that nothing
/// beside it moves.
Row {
    id: figures

    property string text
    property int style: Label.Callout
    property color color: Theme.ink

    Accessible.role: Accessible.StaticText
    Accessible.name: text

    Label {
        id: widest

        visible: false
        style: figures.style
        text: "0"
    }

    Repeater {
        model: figures.text.length

        Label {
            required property int index

            width: text >= "0" && text <= "9" ? widest.implicitWidth : implicitWidth
            style: figures.style
            color: figures.color
            horizontalAlignment: Text.AlignHCenter
            text: figures.text.charAt(index)
            Accessible.ignored: true
        }
    }
}
