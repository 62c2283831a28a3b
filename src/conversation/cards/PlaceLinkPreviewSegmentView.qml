import QtQuick
import Vyn

/// The texts on the card of a place: its name, its address, and what is known about it.
Item {
    id: card

    required property string title
    property string subtitle
    /// The name or the host of the map service.
    required property string source
    // Empty if unknown
    property string rating
    property string category
    property string price

    implicitHeight: lines.implicitHeight + 2 * Theme.space12

    component Line: Label {
        width: lines.width
        height: implicitHeight * (text !== "")
        elide: Text.ElideRight
        wrapMode: Text.Wrap
        maximumLineCount: 2
        Accessible.ignored: true
    }

    component Detail: Label {
        style: Label.Caption
        color: Theme.secondary
        elide: Text.ElideRight
        maximumLineCount: 1
        Accessible.ignored: true
    }

    BoxLayout {
        id: lines

        x: Theme.space12
        y: Theme.space12
        width: card.width - 2 * x
        spacing: Theme.space4

        Item {
            width: lines.width
            height: name.height

            Icon {
                size: 18
                name: "mappin.and.ellipse"
                color: Theme.red
            }

            Label {
                id: name

                x: 24
                width: parent.width - x
                style: Label.Headline
                elide: Text.ElideRight
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: card.title
                Accessible.ignored: true
            }
        }

        Row {
            spacing: Theme.space6

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                size: 12
                visible: card.rating !== ""
                name: "star.fill"
                color: Theme.orange
            }

            Label {
                visible: text !== ""
                style: Label.Caption
                color: Theme.orange
                text: card.rating
                Accessible.ignored: true
            }

            Detail {
                width: Math.min(implicitWidth, lines.width - x - (cost.visible ? cost.width + parent.spacing : 0))
                text: card.category || card.source
            }

            Detail {
                id: cost

                width: Math.min(implicitWidth, lines.width / 2)
                visible: text !== ""
                text: card.price
            }
        }

        Line {
            style: Label.Callout
            color: Theme.secondary
            text: card.subtitle === card.title || card.subtitle === card.source ? "" : card.subtitle
        }
    }
}
