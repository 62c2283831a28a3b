import QtQuick
import Vyn

/// A time or another number that changes while it is visible. All digits have the same width, so that the
/// items beside it don't move.
Row {
    id: number

    property string text
    property int style: Label.Callout
    property color color: Theme.ink

    Accessible.role: Accessible.StaticText
    Accessible.name: text

    Label {
        id: widest

        visible: false
        style: number.style
        text: "0"
    }

    Repeater {
        model: number.text.length

        // Don't set the label's width. If a fraction of a pixel is missing, it can lose its only character.
        Item {
            id: place

            required property int index
            readonly property string letter: number.text.charAt(index)

            width: letter >= "0" && letter <= "9" ? widest.implicitWidth : words.implicitWidth
            height: words.height

            Label {
                id: words

                x: (place.width - width) / 2
                style: number.style
                color: number.color
                text: place.letter
                Accessible.ignored: true
            }
        }
    }
}
