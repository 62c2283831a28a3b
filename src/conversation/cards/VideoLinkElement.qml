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

        BoxLayout {
            x: Theme.space10
            y: parent.height - height - Theme.space10
            width: parent.width - 2 * x
            spacing: Theme.space4

            Label {
                width: parent.width
                // Only empty labels have a fixed height, because it would truncate a text.
                height: text ? undefined : 0
                style: Label.Callout
                color: Theme.mediaInk
                elide: Text.ElideRight
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: artwork.loaded || card.title === card.source ? "" : card.title
                Accessible.ignored: true
            }

            Rectangle {
                width: site.width + (artwork.loaded ? 14 : 0)
                height: 20
                radius: height / 2
                color: Theme.mediaPlate

                Label {
                    id: site

                    anchors.centerIn: parent
                    style: Label.Caption
                    color: Theme.mediaInk
                    text: card.source
                    Accessible.ignored: true
                }
            }
        }
    }
}
