import QtQuick
import Vyn

/// One of the person's own stickers. A click sends it.
Clickable {
    id: art

    required property string url

    signal sent
    /// Emitted if the picture can't be loaded.
    signal missed

    opacity: down ? Theme.pressedOpacity : 1
    text: qsTr("Send sticker")
    onClicked: {
        if (picture.loaded)
            sent();
    }

    contentItem: StickerPicture {
        id: picture

        source: art.url
        onFailedChanged: {
            if (failed)
                art.missed();
        }
    }

    Loader {
        anchors.centerIn: parent
        active: !picture.loaded
        sourceComponent: picture.failed ? missing : coming

        Component {
            id: coming

            Spinner {}
        }

        Component {
            id: missing

            Icon {
                name: "photo"
                color: Theme.secondary
            }
        }
    }

    FocusRing {
        around: Theme.tileRadius
        visible: art.visualFocus
    }
}
