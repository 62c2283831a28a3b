import QtQuick
import Vyn

/// The card of an artifact. A click opens the artifact in its window.
MessageCard {
    id: card

    required property Conversation room
    required property string artifact

    style: MessageCardStyle.Document
    Accessible.name: qsTr("Open %1").arg(title)
    onClicked: model.open(card)

    ArtifactCardModel {
        id: model

        room: card.room
        artifact: card.artifact
        title: card.title
    }
}
