import QtQuick
import Vyn

/// The emoji and stickers for a message: the recently used ones, all emoji, and the user's own stickers.
FocusScope {
    id: tray

    required property Conversation conversation

    readonly property var packs: offer.packs
    readonly property var faces: packs.map(pack => pack.face)
    readonly property var names: packs.map(pack => pack.title)

    /// Emitted to insert an emoji into the text.
    signal chosen(string emoji)
    /// Emitted when a sticker is being sent.
    signal sent

    /// Resets the tray when it opens.
    function begin() {
        offer.begin();
        pages.currentIndex = 0;
        emojis.begin();
    }

    function take(emoji: string) {
        offer.record(emoji);
        chosen(emoji);
    }

    function send(sticker: var) {
        if (offer.send(sticker))
            sent();
    }

    implicitWidth: 340
    implicitHeight: 300

    ComposerTrayModel {
        id: offer

        conversation: tray.conversation
    }

    SegmentedControl {
        id: pages

        x: Theme.space12
        y: Theme.space12
        width: parent.width - 2 * x
        titles: [qsTr("Emoji"), qsTr("My stickers"), ...tray.faces]
        icons: ["face.smiling", "square.on.circle"]
        hints: [titles[0], titles[1], ...tray.names]
        Accessible.name: qsTr("Choose")
        onActivated: index => {
            const byKeys = activeFocus;
            currentIndex = index;
            emojis.clear();
            // The new page has taken the focus, but it should stay at the tabs.
            if (byKeys)
                forceActiveFocus(Qt.TabFocusReason);
        }
    }

    EmojiPicker {
        id: emojis

        anchors.top: pages.bottom
        anchors.bottom: parent.bottom
        anchors.topMargin: Theme.space12
        anchors.bottomMargin: Theme.space12
        x: pages.x
        width: pages.width
        focus: visible
        visible: pages.currentIndex !== 1
        faces: true
        pack: tray.packs[pages.currentIndex - 2]?.pack ?? ""
        before: offer.recent.count > 0 ? recent : null
        onChosen: emoji => tray.take(emoji)
    }

    Loader {
        anchors.top: pages.bottom
        anchors.bottom: parent.bottom
        anchors.topMargin: Theme.space12
        anchors.bottomMargin: Theme.space12
        x: Theme.space12
        width: parent.width - 2 * x
        focus: active
        active: pages.currentIndex === 1

        sourceComponent: StickerTray {
            focus: true
            choices: offer
            onChosen: sticker => tray.send(sticker)
        }
    }

    Component {
        id: recent

        Item {
            width: GridView.view?.width ?? 0
            height: choices.height + 2 * Theme.space6 + 1

            Row {
                id: choices

                Accessible.role: Accessible.List
                Accessible.name: qsTr("Recent")

                Repeater {
                    model: offer.recent

                    RecentChoice {
                        width: choices.parent.width / 8
                        enabled: !isSticker || !offer.stickers.busy
                        onEmojiChosen: emoji => tray.take(emoji)
                        onStickerChosen: sticker => tray.send(sticker)
                        onMissed: sticker => offer.renew(sticker)
                    }
                }
            }

            Separator {
                anchors.bottom: parent.bottom
                anchors.bottomMargin: Theme.space6
                width: parent.width
            }
        }
    }
}
