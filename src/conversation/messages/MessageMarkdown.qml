import QtQuick
import Vyn

/// The parts of a message's text, such as paragraphs, quotes and tables, from top to bottom.
RecyclingRepeater {
    id: markdown

    /// The maximum width of a line.
    required property real widest
    property color ink: Theme.ink
    property color linkInk: Theme.accent
    property int size: 14
    property bool selectable: true
    /// The chat and the message that contain the text; null and empty for other texts.
    property Conversation conversation: null
    property string messageId

    /// The views for the parts, also within quotes.
    readonly property var kinds: ({
            text: textPart,
            quote: quotePart,
            code: codePart,
            table: tablePart,
            image: imagePart,
            rule: rulePart
        })

    signal linkOpened(string link)

    /// Returns the maximum width of a part, which is smaller within quotes.
    function widthOf(quoted: bool): real {
        return widest - (quoted ? 11 : 0);
    }

    spacing: 7
    views: kinds
    files: "%1Part"
    given: ({ markdown: markdown })

    Component {
        id: textPart

        MessageText {
            required property bool quoted

            widest: markdown.widthOf(quoted)
            ink: markdown.ink
            linkInk: markdown.linkInk
            size: markdown.size
            selectable: markdown.selectable
            onLinkOpened: link => markdown.linkOpened(link)
        }
    }

    // A quote, with a bar at its side.
    Component {
        id: quotePart

        Item {
            required property var parts
            readonly property bool rightToLeft: parts[0].text?.rightToLeft ?? false

            width: 11 + pieces.width
            height: pieces.height

            Rectangle {
                x: parent.rightToLeft ? parent.width - width : 0
                width: 3
                height: parent.height
                radius: 1.5
                color: Theme.secondary
            }

            RecyclingRepeater {
                id: pieces

                x: parent.rightToLeft ? 0 : 11
                spacing: markdown.spacing
                entries: parent.parts
                views: markdown.kinds
                files: markdown.files
                given: markdown.given
            }
        }
    }

    Component {
        id: codePart

        CodeBox {
            required property bool quoted

            width: markdown.widthOf(quoted)
            ink: markdown.ink
            selectable: markdown.selectable
        }
    }

    Component {
        id: tablePart

        MessageTable {
            required property bool quoted

            widest: markdown.widthOf(quoted)
            ink: markdown.ink
            linkInk: markdown.linkInk
            size: markdown.size
            selectable: markdown.selectable
            onLinkOpened: link => markdown.linkOpened(link)
        }
    }

    Component {
        id: imagePart

        ImageLink {
            required property bool quoted

            width: Math.min(implicitWidth, markdown.widthOf(quoted))
            ink: markdown.linkInk
            onClicked: markdown.linkOpened(url)
        }
    }

    Component {
        id: rulePart

        Separator {
            required property bool quoted

            width: markdown.widthOf(quoted)
        }
    }
}
