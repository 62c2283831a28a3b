import QtQuick
import Vyn

/// A table in a message.
HorizontalScrollArea {
    id: page

    required property var table
    required property real widest
    property color ink: Theme.ink
    property color linkInk: Theme.accent
    property int size: 14
    property bool selectable: true

    signal linkOpened(string link)

    width: Math.min(contentWidth, widest)
    contentWidth: writer.width
    contentHeight: writer.height
    onContentWidthChanged: contentX = writer.rightToLeft ? Math.max(contentWidth - widest, 0) : 0

    Repeater {
        model: writer.stripes

        Rectangle {
            required property var modelData

            y: modelData.top
            width: writer.width
            height: modelData.height
            radius: 6
            color: Theme.reactionOther
        }
    }

    PaintedTable {
        width: writer.width
        height: writer.height
        document: edit.textDocument
        color: edit.color
        selectionColor: edit.selectionColor
        selectedTextColor: edit.selectedTextColor
        selectionStart: edit.selectionStart
        selectionEnd: edit.selectionEnd
    }

    // Declared before its view, because QML completes the last item first.
    TableWriter {
        id: writer

        view: edit
        table: page.table
        font: edit.font
        codeFamily: Theme.codeFamily
        linkColor: page.linkInk
    }

    TextEdit {
        id: edit

        width: writer.width
        readOnly: true
        wrapMode: TextEdit.Wrap
        selectByMouse: page.selectable
        font.family: Theme.textFamily
        font.pixelSize: page.size
        font.letterSpacing: -0.05
        color: page.ink
        selectionColor: Qt.colorEqual(page.ink, Theme.ink) ? Theme.accentFill : Theme.bubbleSelection
        selectedTextColor: Theme.accentText
        onLinkActivated: link => page.linkOpened(link)

        ReadOnlyTextShortcuts {
            text: edit
        }

        LinkTip {
            address: writer.hiddenAddress(edit.hoveredLink)
            hover: pointer
        }

        HoverHandler {
            id: pointer
        }
    }

    Rectangle {
        width: writer.width
        height: writer.height
        radius: 6
        color: "transparent"
        border.width: 1
        border.color: Theme.quaternary
    }
}
