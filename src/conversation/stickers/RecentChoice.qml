import QtQuick
import Vyn

/// A recently used emoji or sticker.
Item {
    id: cell

    required property string choice
    required property string title
    required property string face
    required property bool isSticker
    required property string url

    signal emojiChosen(string emoji)
    signal stickerChosen(string sticker)
    /// Emitted if the sticker's picture can't be loaded.
    signal missed(string sticker)

    width: 38
    height: 38

    Loader {
        anchors.centerIn: parent
        sourceComponent: !cell.isSticker ? emoji : cell.url !== "" ? sticker : null
    }

    Component {
        id: emoji

        Clickable {
            id: button

            width: 34
            height: 34
            text: cell.title
            Tooltip.text: cell.face !== "" ? text : ""
            onClicked: cell.emojiChosen(cell.choice)

            background: Rectangle {
                radius: Theme.tileRadius
                color: button.hovered ? Theme.menuRowHover : "transparent"

                FocusRing {
                    anchors.margins: 0
                    around: Theme.tileRadius - 3
                    visible: button.visualFocus
                }
            }

            contentItem: Item {
                Label {
                    anchors.centerIn: parent
                    style: Label.Title1
                    font.family: cell.face !== "" ? Theme.faceFamily : Theme.emojiFamily
                    // Remove the selector for the coloured form, which comes from another font and would move
                    // the emoji down.
                    text: cell.face || cell.choice.replace(/\ufe0f/g, "")
                    Accessible.ignored: true
                }
            }
        }
    }

    Component {
        id: sticker

        StickerArt {
            width: 26
            height: 26
            url: cell.url
            Tooltip.text: text
            onSent: cell.stickerChosen(cell.choice)
            onMissed: cell.missed(cell.choice)

            // Shows that a sticker is sent immediately, unlike the emoji beside it.
            Icon {
                anchors.right: parent.right
                anchors.bottom: parent.bottom
                anchors.margins: -Theme.space2
                size: 12
                name: "arrow.up.circle.fill"
                color: Theme.accent
            }
        }
    }
}
