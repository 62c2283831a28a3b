import QtQuick
import Vyn

/// A text in one of the program's styles. The line height only separates the lines of a paragraph: nothing is
/// added above the first or below the last one.
///
/// If an empty label should take no space, set its height to `implicitHeight * (text !== "")`. Don't use
/// `text === "" ? 0 : implicitHeight`: a `Text` only calculates its size when it is first read, and would
/// change it while this binding is being evaluated.
Text {
    enum Style { Display, Title1, Title2, Title3, Headline, Body, Callout, Footnote, Caption, Micro, Code }

    property int style: Label.Body
    readonly property var look: Theme.textStyles[style]

    font.family: look.family
    font.pixelSize: look.size
    font.weight: look.weight
    font.letterSpacing: look.tracking
    // Align Arabic and Hebrew names like all others in a list. Only paragraphs follow their own direction.
    horizontalAlignment: wrapMode === Text.NoWrap ? Text.AlignLeft : undefined
    lineHeightMode: Text.FixedHeight
    lineHeight: look.line
    // `Text` adds extra height below each line, even below the last one. Negative padding removes it.
    topPadding: verticalAlignment === Text.AlignTop ? 0 : verticalAlignment === Text.AlignBottom ? -look.extra : -look.extra / 2
    bottomPadding: -look.extra - topPadding
    color: Theme.ink
    Accessible.role: Accessible.StaticText
    Accessible.name: text
    linkColor: Theme.accent
    textFormat: Text.PlainText
}
