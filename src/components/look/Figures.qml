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

        // A text that is cut to a fraction of a pixel can lose its only letter.
        Item {
            id: place

            required property int index
            readonly property string letter: figures.text.charAt(index)

            width: letter >= "0" && letter <= "9" ? widest.implicitWidth : words.implicitWidth
            height: words.height

            Label {
                id: words

                x: (place.width - width) / 2
                style: figures.style
                color: figures.color
                text: place.letter
                Accessible.ignored: true
            }
        }
    }
}
