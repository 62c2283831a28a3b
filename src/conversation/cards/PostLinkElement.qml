import QtQuick
import Vyn

/// The card of a post on a social network.
LinkCardButton {
    id: card

    required property string name
    /// Begins with "@", or is empty.
    required property string handle
    /// The text of the post. `text` is the name of the button.
    required property string words
    /// There is a picture, or there may be one later.
    required property bool pictured
    readonly property bool showsPicture: pictured && !artwork.failed

    height: lines.implicitHeight + 2 * Theme.space12
    text: name + ": " + words

    component Line: Label {
        width: lines.width
        // Only empty labels have a fixed height, because it would truncate a text.
        height: text ? undefined : 0
        elide: Text.ElideRight
        Accessible.ignored: true
    }

    BoxLayout {
        id: lines

        x: Theme.space12
        y: Theme.space12
        width: card.width - 2 * x
        spacing: Theme.space8

        Item {
            width: lines.width
            height: 32

            Rectangle {
                width: 32
                height: 32
                radius: 16
                color: Theme.quaternary

                Label {
                    anchors.centerIn: parent
                    style: Label.Headline
                    text: ([...card.name][0] ?? "").toUpperCase()
                    Accessible.ignored: true
                }
            }

            BoxLayout {
                x: 40
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.space2

                Line {
                    width: lines.width - 40
                    style: Label.Headline
                    text: card.name
                }

                Line {
                    width: lines.width - 40
                    style: Label.Caption
                    color: Theme.secondary
                    text: card.handle
                }
            }
        }

        Line {
            style: Label.Callout
            wrapMode: Text.Wrap
            maximumLineCount: 4
            text: card.words
        }

        Item {
            width: lines.width
            height: card.showsPicture ? artwork.height : 0

            LinkArtwork {
                id: artwork

                // Keep the size while the picture is hidden, because a new size would load it again.
                width: parent.width
                height: implicitHeight
                visible: card.showsPicture
                card: card
                symbol: "photo"
                ratio: 1.91
                joined: false
                radius: Theme.tileRadius
            }
        }

        Item {
            width: lines.width
            height: site.implicitHeight

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                size: 11
                name: "arrow.up.right"
                color: Theme.secondary
            }

            Label {
                id: site

                x: Theme.space16
                width: parent.width - x
                style: Label.Caption
                color: Theme.secondary
                elide: Text.ElideRight
                text: card.source
                Accessible.ignored: true
            }
        }
    }
}
