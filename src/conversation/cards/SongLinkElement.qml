import QtQuick
import Vyn

/// The card of a song. A click on the cover plays a part of it, if there is one. A click on the texts opens
/// the link.
MessageCardContainer {
    id: card

    required property MessageContent content
    required property url link
    required property string address
    required property string source
    required property string title
    required property string artist
    /// The address of the cover, or empty.
    required property string picture
    /// The address of the part that can be played, or empty.
    required property string audio
    readonly property bool audible: audio !== ""
    property Popover player: null

    function open() {
        content.wanted("LinkPage", { link: link });
    }

    width: Math.min(320, content.widest)
    height: Math.max(cover.height, words.implicitHeight) + 2 * Theme.space12
    onAudioChanged: player?.close()
    onVisibleChanged: visible || player?.close()

    component Line: Label {
        width: words.width
        // Only empty labels have a fixed height, because it would truncate a text.
        height: text ? undefined : 0
        elide: Text.ElideRight
        Accessible.ignored: true
    }

    Clickable {
        id: cover

        x: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        width: 68
        height: 68
        opacity: down ? Theme.roundPressedOpacity : 1
        text: card.audible ? qsTr("Play preview") : qsTr("Open song")
        Tooltip.text: text
        onClicked: {
            if (!card.audible)
                return card.open();
            card.player = preview.make(card);
            card.player.openAt(cover);
        }

        Rectangle {
            anchors.fill: parent
            radius: width / 2
            color: Theme.mediaBackground
        }

        Icon {
            size: cover.width
            name: "record"
            color: Theme.mediaLine
        }

        Rectangle {
            anchors.centerIn: parent
            width: 38
            height: 38
            radius: 19
            color: Theme.cardTints[MessageCardStyle.Music]

            Icon {
                anchors.centerIn: parent
                visible: !drawn.loaded
                name: "music.note"
                color: Theme.accentText
            }

            LinkPicture {
                id: drawn

                anchors.fill: parent
                radius: 19
                conversation: card.content.conversation
                source: card.picture
            }

            Rectangle {
                anchors.centerIn: parent
                width: 5
                height: 5
                radius: 2.5
                visible: drawn.loaded
                color: Theme.mediaBackground
            }
        }

        Rectangle {
            x: parent.width + 2 - width
            y: parent.height + 2 - height
            width: 28
            height: 28
            radius: 14
            visible: card.audible
            color: Theme.popover
            border.width: 1
            border.color: Theme.separator

            Icon {
                anchors.centerIn: parent
                anchors.horizontalCenterOffset: 1
                size: 12
                name: "play.fill"
            }
        }

        FocusRing {
            around: 34
            visible: cover.visualFocus
        }
    }

    Clickable {
        id: opening

        x: cover.x + cover.width + Theme.space12
        y: Theme.space12
        width: card.width - x - Theme.space12
        height: card.height - 2 * y
        opacity: down ? Theme.pressedOpacity : 1
        text: card.title
        Accessible.description: card.artist
        Tooltip.text: card.address
        onClicked: card.open()

        BoxLayout {
            id: words

            anchors.verticalCenter: parent.verticalCenter
            width: opening.width
            spacing: Theme.space4

            Line {
                style: Label.Headline
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: card.title
            }

            Line {
                style: Label.Callout
                color: Theme.secondary
                text: card.artist
            }

            Line {
                style: Label.Caption
                color: Theme.secondary
                text: card.source
            }
        }

        FocusRing {
            around: Theme.tileRadius
            visible: opening.visualFocus
        }
    }

    PopupFactory {
        id: preview

        Popover {
            id: popover

            padding: 0

            contentItem: SongPreviewPlayer {
                audio: card.audio
            }
        }
    }
}
