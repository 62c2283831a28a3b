import QtQuick
import Vyn

/// A text in one of the program's styles. Lines of a paragraph lie a full line apart, but a label is no taller
/// than its letters: nothing is added above its first or below its last line.
Text {
    id: label

    enum Style { Display, Title1, Title2, Title3, Headline, Body, Callout, Footnote, Caption, Micro, Code }

    property int style: Label.Body
    /// How much higher a line is than its letters.
    readonly property int extra: [0, 0, 1, 1, 3, 3, 2, 1, 0, 0, 3][style]

    font.family: style === Label.Code ? Theme.codeFamily : Theme.textFamily
    font.pixelSize: [26, 21, 19, 15, 14, 14, 13, 12, 11, 10, 12][style]
    font.weight: style <= Label.Headline ? Font.DemiBold : Font.Normal
    font.letterSpacing: [-0.45, -0.3, -0.25, -0.1, -0.05, -0.05, 0, 0, 0.05, 0.1, 0][style]
    lineHeightMode: Text.FixedHeight
    lineHeight: [32, 26, 24, 20, 20, 20, 18, 16, 14, 12, 19][style]
    // Text adds the extra height of a line below it, the last one too: this takes it away again.
    topPadding: verticalAlignment === Text.AlignTop ? 0 : verticalAlignment === Text.AlignBottom ? -extra : -extra / 2
    bottomPadding: -extra - topPadding
    color: Theme.ink
    linkColor: Theme.accent
    textFormat: Text.PlainText
}
