import QtQuick
import Vyn

/// The wallpaper behind the messages of a chat. Empty if the chat has none.
Item {
    id: backdrop

    required property Conversation conversation
    readonly property alias hasPhoto: model.hasPhoto
    readonly property alias picture: model.picture
    // The colours at the top and at the bottom, with an even gradient between them.
    readonly property color upper: tinted(Theme.wallpaperUpper)
    readonly property color lower: tinted(Theme.wallpaperLower)

    function tinted(opacity: real): color {
        return model.color.valid ? Qt.tint(Theme.content, Qt.alpha(model.color, opacity)) : Theme.content;
    }

    Accessible.ignored: true

    ChatBackdropModel {
        id: model

        conversation: backdrop.conversation
    }

    Rectangle {
        anchors.fill: parent
        visible: model.color.valid
        gradient: Gradient {
            GradientStop {
                position: 0
                color: backdrop.upper
            }
            GradientStop {
                position: 1
                color: backdrop.lower
            }
        }
    }

    Loader {
        anchors.fill: parent
        active: model.hasPhoto

        sourceComponent: WallpaperPhoto {
            picture: model.picture

            Rectangle {
                anchors.fill: parent
                color: Theme.wallpaperVeil
            }
        }
    }
}
