import QtQuick
import Vyn

/// A text in one of the program's styles, with the words of a search highlighted.
HighlightedText {
    property int style: Label.Body

    weight: Theme.textStyles[style].weight
    look: Theme.textStyles[style]
    color: Theme.ink
    markedColor: Theme.ink
    markColor: Theme.searchMark
}
