import QtQuick
import Vyn

/// A label whose text can be selected and copied. If it has more lines than allowed, the last one ends with
/// "…" until something is selected.
TextEdit {
    id: words

    property int style: Label.Body
    property int maximumLineCount: 0
    /// Additional space between the lines, for long texts.
    property int leading: 0
    property color ink: Theme.ink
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
    color: ending.active && ending.visible ? "transparent" : ink
    selectionColor: Theme.accentFill
    selectedTextColor: Theme.accentText
    Accessible.role: Accessible.StaticText
    Accessible.name: text
    Component.onCompleted: FieldDirection.followLines(textDocument)

    ReadOnlyTextShortcuts {
        text: words
    }

    LineSpacing {
        document: textDocument
        line: words.line
    }

    Loader {
        id: ending

        width: words.width
        active: words.maximumLineCount > 0 && words.lineCount > words.maximumLineCount
        visible: words.selectedText === ""
        sourceComponent: Label {
            style: words.style
            font: words.font
            lineHeight: words.line
            horizontalAlignment: words.horizontalAlignment
            wrapMode: words.wrapMode
            maximumLineCount: words.maximumLineCount
            elide: Text.ElideRight
            color: words.ink
            text: words.text
            Accessible.ignored: true
        }
    }

    HoverHandler {
        cursorShape: Qt.IBeamCursor
    }
}
