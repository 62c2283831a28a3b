import QtQuick
import Vyn

/// The card of an artifact. A click opens the artifact in its window.
MessageCard {
    id: card

    required property Conversation conversation
    required property string artifact

    style: MessageCardStyle.Document
    Accessible.name: qsTr("Open %1").arg(title)
    onClicked: model.open(card)

    ArtifactCardModel {
        id: model

        conversation: card.conversation
        artifact: card.artifact
        title: card.title
    }
}
