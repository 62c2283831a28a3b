import QtQuick
import Vyn

/// Text of a message that can be selected.
Item {
    id: item

    required property var text
    required property real widest
    property color ink: Theme.ink
    property color linkInk: Theme.accent
    property string family: Theme.textFamily
    property int size: 14
    property bool selectable: true
    /// The text has a selection or the focus.
    readonly property bool used: edit.selectedText !== "" || edit.activeFocus

    signal linkOpened(string link)

    width: writer.width
    height: writer.height

    // Declared before its view, because QML completes the last item first.
    ParagraphWriter {
        id: writer

        view: edit
        text: item.text
        widest: item.widest
        font: edit.font
        codeFamily: Theme.codeFamily
        linkColor: item.linkInk
        markerColor: Theme.secondary
    }

    TextEdit {
        id: edit

        y: writer.top
        readOnly: true
        selectByMouse: item.selectable
        wrapMode: TextEdit.Wrap
        font.family: item.family
        font.pixelSize: item.size
        font.letterSpacing: -0.05
        color: item.ink
        selectionColor: Qt.colorEqual(item.ink, Theme.ink) ? Theme.accentFill : Theme.bubbleSelection
        selectedTextColor: Theme.accentText
        Accessible.role: Accessible.StaticText
        Accessible.name: writer.spoken
        onLinkActivated: link => item.linkOpened(link)

        ReadOnlyTextShortcuts {
            text: edit
        }

        LinkTip {
            address: writer.hiddenAddress(edit.hoveredLink)
            hover: pointer
        }

        HoverHandler {
            id: pointer

            cursorShape: edit.hoveredLink ? Qt.PointingHandCursor : item.selectable ? Qt.IBeamCursor : Qt.ArrowCursor
        }
    }
}
