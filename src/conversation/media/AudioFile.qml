import QtQuick
import Vyn

/// A sound file in a chat, which can be played in its row.
Item {
    id: sound

    required property Conversation conversation
    required property chatMediaItem media
    required property string name
    required property string details
    /// The index among the message's attachments.
    required property int attachment
    required property int widest
    property bool nearView: true

    /// Closes the player. With `keyboard`, the focus returns to the button that has opened it.
    function close(keyboard: bool) {
        card.model.stop();
        if (keyboard)
            card.playButton.forceActiveFocus(Qt.TabFocusReason);
    }

    width: Math.min(300, widest)
    height: player.active ? 74 + 30 : card.height

    FileCard {
        id: card

        width: parent.width
        visible: !player.active || !player.taken
        playable: true
        conversation: sound.conversation
        media: sound.media
        name: sound.name
        details: sound.details
        attachment: sound.attachment
    }

    Loader {
        id: player

        /// The player has taken over the focus, so the card can be hidden.
        property bool taken: false

        width: parent.width
        active: card.model.sound !== ""
        onActiveChanged: taken = taken && active
        onLoaded: {
            if (card.playButton.visualFocus)
                item.playButton.forceActiveFocus(Qt.TabFocusReason);
            taken = true;
        }

        sourceComponent: Item {
            readonly property Item playButton: view.button

            Rectangle {
                width: parent.width
                height: 74
                radius: Theme.fileCardRadius
                color: Theme.card
                border.width: 1
                border.color: Theme.separator

                SoundPlayer {
                    id: view

                    readonly property bool mayPlay: visible && sound.nearView

                    anchors.fill: parent
                    file: card.model.sound
                    // Pause when the row is scrolled out of view.
                    onMayPlayChanged: view.player.playing = view.player.playing && mayPlay
                }
            }

            Label {
                x: Theme.space12
                y: 82
                width: save.x - x - Theme.space8
                style: Label.Caption
                color: Theme.secondary
                elide: Text.ElideMiddle
                text: sound.name
            }

            SaveButton {
                id: save

                anchors.right: close.left
                y: 76
                attachment: card.model
            }

            RoundButton {
                id: close

                anchors.right: parent.right
                y: 76
                size: 28
                glass: false
                icon.name: "xmark"
                icon.width: 13
                icon.color: Theme.secondary
                text: qsTr("Close player")
                onClicked: sound.close(visualFocus)
            }
        }
    }
}
