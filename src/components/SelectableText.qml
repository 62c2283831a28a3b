import QtQuick
import Vyn

/// A label whose text can be selected and copied. What lies below its last line is cut off.
TextEdit {
    property int style: Label.Body
    property int maximumLineCount: 0
    readonly property var look: Theme.textStyles[style]

    height: maximumLineCount > 0 ? Math.min(contentHeight, maximumLineCount * contentHeight / lineCount) : contentHeight
    clip: height < contentHeight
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

    HoverHandler {
        cursorShape: Qt.IBeamCursor
    }
}
