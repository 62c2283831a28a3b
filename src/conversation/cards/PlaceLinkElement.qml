import QtQuick
import Vyn

/// A place on a map in the web.
LinkCardButton {
    id: card

    required property string title
    required property string detail
    /// It has a picture.
    required property bool pictured

    height: artwork.height + lines.implicitHeight + 2 * Theme.space12
    text: title

    component Line: Label {
        width: lines.width
        // Its own: a text that is given its height ends there.
        height: text ? undefined : 0
        color: Theme.secondary
        elide: Text.ElideRight
        Accessible.ignored: true
    }

    LinkArtwork {
        id: artwork

        width: parent.width
        height: card.pictured ? implicitHeight : 0
        visible: card.pictured
        card: card
        symbol: "map"
        ratio: 2.15
    }

    Stack {
        id: lines

        x: Theme.space12
        y: artwork.height + Theme.space12
        width: card.width - 2 * x
        spacing: Theme.space4

        Item {
            width: lines.width
            height: name.implicitHeight

            Icon {
                y: Theme.space2
                color: Theme.red
                name: "mappin.and.ellipse"
            }

            Label {
                id: name

                x: 22
                width: parent.width - x
                style: Label.Headline
                elide: Text.ElideRight
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: card.title
                Accessible.ignored: true
            }
        }

        Line {
            style: Label.Caption
            text: card.source === card.title ? "" : card.source
        }

        Line {
            style: Label.Callout
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: card.detail === card.title || card.detail === card.source ? "" : card.detail
        }
    }
}
