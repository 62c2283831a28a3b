import QtQuick
import Vyn

/// What somebody has written on a social site.
LinkCardButton {
    id: card

    required property string name
    /// With its "@"; empty for none.
    required property string handle
    /// What was written. `text` is the button's own.
    required property string words
    /// It has a picture, or may get one.
    required property bool pictured
    readonly property bool showsPicture: pictured && !artwork.failed

    height: lines.implicitHeight + 2 * Theme.space12
    text: name + ": " + words

    component Line: Label {
        width: lines.width
        // Its own: a text that is given its height ends there.
        height: text ? undefined : 0
        elide: Text.ElideRight
        Accessible.ignored: true
    }

    Stack {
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

            Stack {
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

                // Hidden, it keeps its size: with another one it would try again.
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
