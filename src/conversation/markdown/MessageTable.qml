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
    contentWidth: grid.implicitWidth
    contentHeight: grid.implicitHeight
    onContentWidthChanged: contentX = sections.rightToLeft ? Math.max(contentWidth - widest, 0) : 0

    TableSections {
        id: sections

        table: page.table
        font: Qt.font({ family: Theme.textFamily, pixelSize: page.size, letterSpacing: -0.05 })
        codeFamily: Theme.codeFamily
    }

    RecyclingRepeater {
        id: grid

        entries: sections.entries
        views: ({ section: rows })
    }

    Rectangle {
        width: grid.implicitWidth
        height: grid.implicitHeight
        radius: 6
        color: "transparent"
        border.width: 1
        border.color: Theme.quaternary
    }

    Component {
        id: rows

        TableRows {
            font: sections.font
            ink: page.ink
            linkInk: page.linkInk
            selectable: page.selectable
            onLinkOpened: link => page.linkOpened(link)
        }
    }
}
