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
    /// What plays stops when it is not.
    property bool inSight: true
    /// The place among the attachments of a photo that the viewer was just closed on; -1 for none.
    property int returnedPhoto: -1

    /// A feature's own page is wanted: `wanted("History", { history: history })` reads `HistoryPage.qml`, which gets
    /// these values. See `MessagePages.open`.
    signal wanted(string page, var values)
    /// A photo or video shall be seen in full: a `ChatMediaItem`.
    signal mediaWanted(var media)
    /// The row is about to grow, or to shrink, because the user wants it.
    signal unfolding

    spacing: 5
    alignment: own ? 1 : 0
    // Most messages have no others.
    views: ({ author: authorView, text: textView, line: lineView })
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
                onClicked: content.wanted("Profile", {})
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
                onLinkOpened: link => content.wanted("Link", { link: link })
            }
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
