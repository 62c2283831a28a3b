import QtQuick
import Vyn

/// What a message consists of, below each other: who says it, its bubble, pictures and files, reactions.
Slots {
    id: content

    required property ChatTheme theme
    required property Conversation room
    required property bool own
    /// The most that it may be wide.
    required property int widest
    property bool selectable: true
    /// Of the message, for what can be done with parts of its text.
    property string messageId
    /// The row behind it is.
    property bool highlighted: false
    /// The place among the attachments of a photo that the viewer was just closed on; -1 for none.
    property int returnedPhoto: -1

    signal quoteOpened(string message)
    signal reacted(string emoji)
    signal translationWanted
    signal translationHidden
    /// An answer to what the message asks, a `DecisionTarget`, takes a page of its own: see `DecisionPages`.
    signal decisionOpened(var target, string option)
    /// The name of who wrote the message, or the readers of a message to a group, were clicked.
    signal pageWanted(string page)
    /// Messages that were forwarded as one shall be shown.
    signal historyOpened(var history)
    /// What was said in this voice session shall be shown.
    signal transcriptWanted(string session)
    /// The photos that begin with this attachment shall be unfolded, or folded.
    signal photosToggled(int first)
    /// A photo or video, a `ChatMediaItem`, was clicked.
    signal mediaOpened(var media)
    signal linkOpened(string link)

    spacing: 5
    alignment: own ? 1 : 0
    // Most messages have no others.
    views: ({ author: authorView, text: textView, receipt: receiptView, line: lineView })
    files: "%1Element"
    given: ({ content: content })

    Component {
        id: authorView

        PlateLabel {
            required property string name

            width: Math.min(implicitWidth, content.widest)
            theme: content.theme
            font.weight: Font.DemiBold
            elide: Text.ElideRight
            text: name
            Accessible.ignored: true

            // The picture beside it does the same for the keyboard.
            MouseArea {
                anchors.fill: parent
                onClicked: content.pageWanted("profile")
            }
        }
    }

    Component {
        id: textView

        ChatBubble {
            required property var parts

            theme: content.theme
            own: content.own
            highlighted: content.highlighted
            width: markdown.implicitWidth + 26
            height: markdown.implicitHeight + 16 + tail

            MessageMarkdown {
                id: markdown

                x: 13
                y: 8
                entries: parent.parts
                widest: content.widest - 26
                ink: content.own ? content.theme.sentText : Theme.ink
                linkInk: content.own ? content.theme.sentText : Theme.accent
                size: content.theme.messageSize
                selectable: content.selectable
                room: content.room
                messageId: content.messageId
                onLinkOpened: link => content.linkOpened(link)
            }
        }
    }

    Component {
        id: receiptView

        MessageReceiptLabel {
            theme: content.theme
            room: content.room
            widest: content.widest
            onReadersWanted: content.pageWanted("readers")
        }
    }

    Component {
        id: lineView

        Item {
            property alias text: line.text

            width: line.width
            height: line.implicitHeight + 12

            PlateLabel {
                id: line

                y: 6
                width: Math.min(Math.ceil(implicitWidth), content.widest)
                theme: content.theme
                style: Label.Callout
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                Accessible.ignored: true
            }
        }
    }
}
