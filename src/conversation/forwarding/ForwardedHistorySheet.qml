import QtQuick
import Vyn

/// Shows all messages that were forwarded as one. If one of them contains forwarded messages itself, they
/// open in another sheet.
Sheet {
    id: sheet

    required property MessagePages pages
    required property ChatStore store
    required property Conversation conversation
    required property ChatTheme theme
    required property var history
    readonly property ForwardedHistoryModel forwarded: ForwardedHistoryModel {
        conversation: sheet.conversation
        history: sheet.history
    }

    readonly property PhotoSources photos: PhotoSources {
        conversation: sheet.conversation
        view: sheet.contentItem
        opensSeparately: true
    }

    implicitWidth: 470
    implicitHeight: 480
    padding: 0
    topPadding: 0
    mainButton: done

    contentItem: FocusScope {
        focus: true

        ProfileLinks {
            id: links

            store: sheet.store
            conversation: sheet.conversation
        }

        Label {
            id: title

            anchors.left: parent.left
            anchors.right: done.left
            anchors.margins: Theme.space20
            anchors.verticalCenter: done.verticalCenter
            style: Label.Title2
            elide: Text.ElideRight
            text: sheet.forwarded.title
            Accessible.role: Accessible.Heading
        }

        Button {
            id: done

            anchors.top: parent.top
            anchors.right: parent.right
            anchors.margins: Theme.space20
            focus: true
            text: qsTr("Done")
            onClicked: sheet.close()
        }

        ReadingList {
            id: list

            anchors.fill: parent
            anchors.topMargin: done.y + done.height + Theme.space14
            model: sheet.forwarded.messages
            Accessible.name: qsTr("Forwarded messages")

            delegate: Item {
                id: message

                required property int index
                required property string sender
                required property string time
                required property string text
                required property var parts
                required property var elements

                width: list.width
                height: rest.y + rest.height + 2 * Theme.space10 + 1
                Accessible.role: Accessible.ListItem
                Accessible.name: message.sender + ": " + text

                Label {
                    id: author

                    x: Theme.space20
                    width: date.x - x - Theme.space10
                    style: Label.Headline
                    elide: Text.ElideRight
                    text: message.sender
                }

                Label {
                    id: date

                    anchors.right: parent.right
                    anchors.rightMargin: Theme.space20
                    anchors.baseline: author.baseline
                    style: Label.Caption
                    color: Theme.secondary
                    text: message.time
                }

                MessageMarkdown {
                    id: words

                    x: Theme.space20
                    y: author.height + (height > 0 ? Theme.space10 : 0)
                    widest: message.width - 2 * x
                    entries: message.parts
                    conversation: sheet.conversation
                    onLinkOpened: link => links.open(link, words)
                }

                MessageContent {
                    id: rest

                    x: Theme.space20
                    y: words.y + words.height + (message.elements.length > 0 ? Theme.space10 : 0)
                    width: widest
                    height: implicitHeight
                    theme: sheet.theme
                    conversation: sheet.conversation
                    own: false
                    widest: message.width - 2 * Theme.space20
                    entries: message.elements
                    onMediaWanted: media => sheet.photos.open(media)
                    onWanted: (page, values) => page === "LinkPage" ? links.open(values.link, rest) : sheet.pages.open(page, values)
                }

                Separator {
                    anchors.bottom: parent.bottom
                    anchors.bottomMargin: Theme.space10
                    x: Theme.space20
                    width: parent.width - 2 * x
                    visible: message.index < list.count - 1
                }
            }
        }
    }
}
