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

    readonly property var kinds: ({
            author: authorView,
            quote: quoteView,
            decision: decisionView,
            text: textView,
            photo: photoView,
            photos: photosView,
            note: noteView,
            video: videoView,
            sticker: stickerView,
            file: fileView,
            audio: audioView,
            voice: voiceView,
            pendingFile: pendingFileView,
            pendingVideo: pendingVideoView,
            pendingSticker: pendingStickerView,
            missing: missingView,
            badged: badgedView,
            credits: creditsView,
            translation: translationView,
            reactions: reactionsView,
            receipt: receiptView,
            call: callView,
            transcript: transcriptView,
            line: lineView,
            outcome: outcomeView,
            history: historyView,
            saving: savingView,
            invitation: invitationView,
            artifact: artifactView
        })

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
    views: kinds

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
        id: quoteView

        QuoteButton {
            theme: content.theme
            width: Math.min(implicitWidth, content.widest)
            room: content.room
            onClicked: content.quoteOpened(messageId)
        }
    }

    Component {
        id: decisionView

        DecisionCard {
            width: Math.min(360, content.widest)
            height: implicitHeight
            onPageWanted: option => content.decisionOpened(target, option)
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
        id: photoView

        MessagePhoto {
            room: content.room
            returned: attachment === content.returnedPhoto
            still: content.selectable
            onOpened: content.mediaOpened(media)
        }
    }

    Component {
        id: photosView

        PhotoFan {
            theme: content.theme
            room: content.room
            own: content.own
            widest: content.widest
            returned: content.returnedPhoto
            still: content.selectable
            onToggled: content.photosToggled(first)
            onOpened: media => content.mediaOpened(media)
        }
    }

    Component {
        id: videoView

        MessageVideo {
            room: content.room
            still: content.selectable
            onOpened: content.mediaOpened(media)
        }
    }

    Component {
        id: stickerView

        StickerMessage {
            room: content.room
        }
    }

    Component {
        id: noteView

        IconNote {
            width: Math.min(implicitWidth, content.widest)
            ink: content.theme.quiet

            TextPlate {
                anchors.margins: -content.theme.plateTop
                theme: content.theme
            }
        }
    }

    Component {
        id: fileView

        FileCard {
            room: content.room
            width: Math.min(300, content.widest)
        }
    }

    Component {
        id: audioView

        AudioFile {
            room: content.room
            widest: content.widest
        }
    }

    Component {
        id: voiceView

        VoiceMessage {
            room: content.room
            widest: content.widest
        }
    }

    Component {
        id: pendingFileView

        PendingFile {
            width: Math.min(300, content.widest)
        }
    }

    Component {
        id: pendingVideoView

        PendingVideo {}
    }

    Component {
        id: pendingStickerView

        StickerPicture {
            required property string url

            width: 142
            height: 142
            source: url
            Accessible.role: Accessible.Graphic
            Accessible.name: qsTr("Sticker")
        }
    }

    Component {
        id: missingView

        PlateLabel {
            width: Math.min(implicitWidth, content.widest)
            theme: content.theme
            style: Label.Body
            wrapMode: Text.Wrap
        }
    }

    // Reactions in a direct chat stand at the corner of what they belong to, and a little on it.
    Component {
        id: badgedView

        Item {
            required property var inner
            required property var chips

            width: badged.width
            height: badged.y + badged.height

            Slots {
                id: badged

                y: 24
                entries: parent.inner
                views: content.kinds
            }

            ReactionBadge {
                x: content.own ? -12 : badged.width + 12 - width
                chips: parent.chips
                own: content.own
                onToggled: emoji => content.reacted(emoji)
            }
        }
    }

    Component {
        id: creditsView

        Button {
            implicitHeight: 26
            icon.name: "creditcard"
            text: qsTr("Credits and usage")
            onClicked: ProgramWindows.openSettings("credits")

            TextPlate {
                theme: content.theme
                radius: height / 2
            }
        }
    }

    Component {
        id: translationView

        TranslationLine {
            theme: content.theme
            widest: content.widest
            onHidden: content.translationHidden()
            onRetried: content.translationWanted()
        }
    }

    Component {
        id: reactionsView

        ReactionBar {
            theme: content.theme
            own: content.own
            onToggled: emoji => content.reacted(emoji)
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
        id: callView

        CallLineSegmentView {
            theme: content.theme
            onTranscriptWanted: session => content.transcriptWanted(session)
        }
    }

    Component {
        id: transcriptView

        Item {
            required property string session

            width: opening.width
            height: opening.height + 2 * Theme.space8

            Button {
                id: opening

                y: Theme.space8
                icon.name: "text.quote"
                text: qsTr("Open call transcript")
                onClicked: content.transcriptWanted(parent.session)
            }
        }
    }

    Component {
        id: historyView

        HistoryCard {
            theme: content.theme
            widest: content.widest
            onClicked: content.historyOpened(history)
        }
    }

    Component {
        id: savingView

        SaveButton {
            id: saving

            required property var media

            attachment: MessageAttachment {
                room: content.room
                media: saving.media
            }
        }
    }

    Component {
        id: invitationView

        InvitationCard {
            width: Math.min(implicitWidth, content.widest)
            room: content.room
        }
    }

    Component {
        id: artifactView

        ArtifactCard {
            width: Math.min(implicitWidth, content.widest)
            room: content.room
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

    Component {
        id: outcomeView

        Item {
            required property string iconName
            required property var text

            width: outcome.x + outcome.width
            height: outcome.height + 16

            TextPlate {
                anchors.topMargin: Theme.space4
                anchors.bottomMargin: Theme.space4
                theme: content.theme
            }

            Icon {
                x: content.theme.plateSide
                y: 8
                name: parent.iconName
                color: content.theme.quiet
            }

            MessageText {
                id: outcome

                x: 22 + content.theme.plateSide
                y: 8
                widest: content.widest - x
                ink: content.theme.quiet
                size: 13
                text: parent.text
                selectable: content.selectable
            }
        }
    }
}
