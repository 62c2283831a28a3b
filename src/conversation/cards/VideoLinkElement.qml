import QtQuick
import Vyn

/// The card of a video on a website, where it can be played.
LinkCardButton {
    id: card

    required property string title

    height: artwork.height
    showsBorder: false
    text: qsTr("Open video") + " · " + title + " · " + source
    Accessible.description: ""

    LinkArtwork {
        id: artwork

        width: parent.width
        height: implicitHeight
        card: card
        symbol: "film"
        ratio: 16 / 9
        joined: false
        ground: Theme.mediaBackground

        Rectangle {
            anchors.centerIn: parent
            width: 46
            height: width
            radius: width / 2
            color: Theme.knob

            Icon {
                anchors.centerIn: parent
                // A triangle looks centered if it is moved a bit to the right.
                anchors.horizontalCenterOffset: 2
                size: 20
                name: "play.fill"
                color: Theme.mediaBackground
            }
        }

        Label {
            x: Theme.space10
            anchors.bottom: parent.bottom
            anchors.bottomMargin: Theme.space10
            width: parent.width - 2 * x
            visible: !artwork.loaded
            style: Label.Callout
            color: Theme.mediaInk
            elide: Text.ElideRight
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: card.title
            Accessible.ignored: true
        }
    }
}
