import QtQuick
import Vyn

/// The parts of a message's text below each other.
Slots {
    id: markdown

    /// The most that a line can take.
    required property real widest
    property color ink: Theme.ink
    property color linkInk: Theme.accent
    property int size: 14
    property bool selectable: true
    /// Where the text stands; null and empty outside of a chat.
    property Conversation room: null
    property string messageId

    signal linkOpened(string link)

    /// The most that something can take there.
    function widthOf(quoted: bool): real {
        return widest - (quoted ? 11 : 0);
    }

    /// Stands before what somebody else has said.
    component QuoteBar: Rectangle {
        width: 3
        height: parent.height
        radius: 1.5
        color: Theme.secondary
    }

    component Paragraphs: MessageText {
        widest: markdown.widest
        ink: markdown.ink
        linkInk: markdown.linkInk
        size: markdown.size
        selectable: markdown.selectable
        onLinkOpened: link => markdown.linkOpened(link)
    }

    spacing: 7
    views: ({
            text: textPart,
            quote: quotePart,
            quoted: quotedPart,
            code: codePart,
            table: tablePart,
            image: imagePart,
            computerFile: filePart,
            rule: rulePart
        })

    Component {
        id: textPart

        Paragraphs {}
    }

    Component {
        id: quotePart

        Item {
            required property var text

            width: quoted.x + quoted.width
            height: quoted.height

            QuoteBar {}

            Paragraphs {
                id: quoted

                x: 11
                widest: markdown.widthOf(true)
                text: parent.text
            }
        }
    }

    // What is no text: code, tables, files.
    Component {
        id: quotedPart

        Item {
            required property var inner

            width: content.x + content.width
            height: content.height

            QuoteBar {}

            Slots {
                id: content

                x: 11
                entries: parent.inner
                views: markdown.views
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
        id: filePart

        ComputerFileButton {
            required property bool quoted

            widest: markdown.widthOf(quoted)
            ink: markdown.ink
            room: markdown.room
            messageId: markdown.messageId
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
