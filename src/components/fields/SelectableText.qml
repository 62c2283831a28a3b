import QtQuick
import Vyn

/// A label whose text can be selected and copied. What lies below its last line is cut off.
TextEdit {
    id: words

    property int style: Label.Body
    property int maximumLineCount: 0
    /// Added between the lines, for long texts.
    property int leading: 0
    readonly property var look: Theme.textStyles[style]
    readonly property int line: look.line + leading
    readonly property int extra: look.extra + leading

    height: Math.max(0, (maximumLineCount > 0 ? Math.min(lineCount, maximumLineCount) * line : contentHeight) - extra)
    clip: height < contentHeight - extra
    topPadding: -extra
    readOnly: true
    selectByMouse: true
    textFormat: TextEdit.PlainText
    wrapMode: TextEdit.Wrap
    font.family: look.family
    font.pixelSize: look.size
    font.weight: look.weight
    font.letterSpacing: look.tracking
    color: Theme.ink
    selectionColor: Theme.accentFill
    selectedTextColor: Theme.accentText
    Accessible.role: Accessible.StaticText
    Accessible.name: text

    ReadingKeys {
        text: words
    }

    LineSpacing {
        document: textDocument
        line: words.line
    }

    HoverHandler {
        cursorShape: Qt.IBeamCursor
    }
}
