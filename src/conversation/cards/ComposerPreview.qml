import QtQuick
import Vyn

/// The card of a link in the composer, with a button to remove it.
Item {
    id: preview

    required property Conversation conversation
    /// A `ChatLink`.
    required property var link
    readonly property var card: model.card

    signal removed

    implicitHeight: tile.height

    LinkCardModel {
        id: model

        conversation: preview.conversation
        link: preview.link ?? null
        seen: preview.visible
        composing: true
    }

    LinkTile {
        id: tile

        width: remove.x - Theme.space8
        conversation: preview.conversation
        compact: true
        title: preview.card.title ?? ""
        subtitle: preview.card.subtitle ?? ""
        style: preview.card.style ?? MessageCardStyle.Web
        picture: preview.card.picture ?? ""
        Tooltip.text: preview.card.address ?? ""
        onClicked: preview.conversation.openLink(preview.card.link)
    }

    RoundButton {
        id: remove

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        glass: false
        size: 30
        icon.width: 16
        icon.name: "xmark.circle.fill"
        icon.color: Theme.secondary
        text: qsTr("Remove preview")
        onClicked: preview.removed()
    }
}
