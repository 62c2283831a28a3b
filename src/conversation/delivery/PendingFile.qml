import QtQuick
import Vyn

/// A file that is being sent. It looks like the sent one, so that nothing moves afterwards.
Rectangle {
    id: card

    required property string name
    required property string details

    height: 60
    radius: Theme.fileCardRadius
    color: Theme.card
    border.width: 1
    border.color: Theme.separator
    Accessible.role: Accessible.Graphic
    Accessible.name: name
    Accessible.description: details

    Rectangle {
        x: Theme.space10
        y: Theme.space10
        width: 36
        height: 40
        radius: Theme.tileRadius
        color: Theme.buttonFill

        Icon {
            anchors.centerIn: parent
            size: 18
            name: "doc.fill"
            color: Theme.secondary
        }
    }

    Label {
        x: 56
        y: 12
        width: card.width - x - 50
        style: Label.Headline
        elide: Text.ElideMiddle
        text: card.name
        Accessible.ignored: true
    }

    Label {
        x: 56
        y: 33
        width: card.width - x - 50
        style: Label.Caption
        color: Theme.secondary
        elide: Text.ElideRight
        text: card.details
        Accessible.ignored: true
    }
}
