import QtQuick
import Vyn

/// A card that opens a mini app.
MessageCardButton {
    id: card

    required property MessageContent content
    required property url link
    required property string title
    required property string subtitle
    required property bool usable

    width: Math.min(320, content.widest)
    height: Math.max(44, lines.height) + 2 * Theme.space12
    enabled: usable
    text: title
    Accessible.description: subtitle
    Tooltip.text: usable ? String(link) : title
    onClicked: content.wanted("LinkPage", { link: link })

    Rectangle {
        id: tile

        readonly property color tint: Theme.cardTints[MessageCardStyle.App]

        x: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        width: 44
        height: 44
        radius: 10
        color: Qt.rgba(tint.r, tint.g, tint.b, 0.12)

        Icon {
            anchors.centerIn: parent
            size: 24
            name: "square.grid.2x2.fill"
            color: tile.tint
        }
    }

    BoxLayout {
        id: lines

        anchors.left: tile.right
        anchors.leftMargin: Theme.space12
        anchors.right: sign.left
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space6

        Label {
            width: parent.width
            style: Label.Headline
            elide: Text.ElideRight
            maximumLineCount: 1
            text: card.title
            Accessible.ignored: true
        }

        Label {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
            text: card.subtitle
            Accessible.ignored: true
        }
    }

    Icon {
        id: sign

        anchors.right: parent.right
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        size: 13
        name: "chevron.right"
        color: Theme.tertiary
    }
}
