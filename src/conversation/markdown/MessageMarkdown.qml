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

            Rectangle {
                width: 3
                height: parent.height
                radius: 1.5
                color: Theme.secondary
            }

            Paragraphs {
                id: quoted

                x: 11
                widest: markdown.widest - x
                text: parent.text
            }
        }
    }

    Component {
        id: codePart

        CodeBox {
            width: markdown.widest
            ink: markdown.ink
            selectable: markdown.selectable
        }
    }

    Component {
        id: tablePart

        MessageTable {
            widest: markdown.widest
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
            width: Math.min(implicitWidth, markdown.widest)
            ink: markdown.linkInk
            onClicked: markdown.linkOpened(url)
        }
    }

    Component {
        id: filePart

        ComputerFileButton {
            widest: markdown.widest
            ink: markdown.ink
            room: markdown.room
            messageId: markdown.messageId
        }
    }

    Component {
        id: rulePart

        Separator {
            width: markdown.widest
        }
    }
}
