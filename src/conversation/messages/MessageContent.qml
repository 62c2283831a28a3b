import QtQuick
import Vyn

/// The elements of a message from top to bottom, such as its sender, its text, photos, files and reactions.
RecyclingRepeater {
    id: content

    required property ChatTheme theme
    required property Conversation conversation
    required property bool own
    /// The maximum width.
    required property int widest
    property bool selectable: true
    /// The id of the message, for parts of its text that need to know it.
    property string messageId
    /// The row of the message is highlighted.
    property bool highlighted: false
    /// Media stop playing when this becomes false.
    property bool nearView: true
    /// The index of the attachment that the media viewer was showing when it closed, or -1. Set for a moment.
    property int returnedPhoto: -1

    /// Emitted to open the page of a feature: `wanted("PostPage", { post: post })` opens `PostPage.qml` with
    /// these values. See `MessagePages.open`.
    signal wanted(string page, var values)
    /// Emitted to show a photo or video in the media viewer.
    signal mediaWanted(chatMediaItem media)
    /// Emitted before the user expands or collapses a part of the row.
    signal unfolding

    spacing: 5
    alignment: own ? 1 : 0
    // These are enough for most messages. The views for other kinds are loaded from files.
    views: ({ author: authorView, text: textView, line: lineView })
    files: "%1Element"
    given: ({ content: content })

    Component {
        id: authorView

        ChatCaption {
            required property string name

            width: Math.min(implicitWidth, content.widest)
            theme: content.theme
            font.weight: Font.DemiBold
            elide: Text.ElideRight
            text: name
            Accessible.ignored: true

            // With the keyboard, the avatar beside the name does the same.
            MouseArea {
                anchors.fill: parent
                onClicked: content.wanted("ProfilePage", {})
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
                conversation: content.conversation
                messageId: content.messageId
                onLinkOpened: link => content.wanted("LinkPage", { link: link })
            }
        }
    }

    Component {
        id: lineView

        Item {
            property alias text: line.text

            width: line.width
            height: line.implicitHeight + 12

            ChatCaption {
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
