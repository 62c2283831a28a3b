import QtQuick
import Vyn

/// A text in one of the program's styles. Lines of a paragraph lie a full line apart, but a label is no taller
/// than its letters: nothing is added above its first or below its last line.
///
/// Where one without text takes no room, its height is `implicitHeight * (text !== "")`. Asked for that size only once
/// it has words, a text changes it under the binding that reads it.
Text {
    enum Style { Display, Title1, Title2, Title3, Headline, Body, Callout, Footnote, Caption, Micro, Code }

    property int style: Label.Body
    readonly property var look: Theme.textStyles[style]

    font.family: look.family
    font.pixelSize: look.size
    font.weight: look.weight
    font.letterSpacing: look.tracking
    // Arabic and Hebrew names begin where all others in a list do; only paragraphs keep to their own side.
    horizontalAlignment: wrapMode === Text.NoWrap ? Text.AlignLeft : undefined
    lineHeightMode: Text.FixedHeight
    lineHeight: look.line
    // Text adds the extra height of a line below it, the last one too: this takes it away again.
    topPadding: verticalAlignment === Text.AlignTop ? 0 : verticalAlignment === Text.AlignBottom ? -look.extra : -look.extra / 2
    bottomPadding: -look.extra - topPadding
    color: Theme.ink
    Accessible.role: Accessible.StaticText
    Accessible.name: text
    linkColor: Theme.accent
    textFormat: Text.PlainText
}
