import QtQuick
import Vyn

/// Some rows of a table in a message. Their text can be selected together.
Item {
    id: rows

    /// A `TableSection`.
    required property var section
    required property font font
    required property color ink
    required property color linkInk
    required property bool selectable

    signal linkOpened(string link)

    width: writer.width
    height: writer.height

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
        section: rows.section
        font: edit.font
        codeFamily: Theme.codeFamily
        linkColor: rows.linkInk
    }

    TextEdit {
        id: edit

        width: writer.width
        readOnly: true
        wrapMode: TextEdit.Wrap
        selectByMouse: rows.selectable
        font: rows.font
        color: rows.ink
        selectionColor: Qt.colorEqual(rows.ink, Theme.ink) ? Theme.accentFill : Theme.bubbleSelection
        selectedTextColor: Theme.accentText
        onLinkActivated: link => rows.linkOpened(link)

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
}
