import QtQuick
import Vyn

/// The profile of a person with the newest data of the service, and a button to write to them.
ProfileCard {
    id: summary

    required property ChatStore store
    required property profileSubject subject
    property bool offersMessage: true
    readonly property alias name: model.name

    /// Emitted when the chat with the person has been opened.
    signal messaged

    /// Loads missing data from the service. Called once for each summary.
    function load() {
        model.load();
    }

    creator: model.creator
    bio: model.bio
    error: model.opening.error
    canMessage: offersMessage && model.canMessage
    opening: model.opening.running
    onMessageWanted: model.message()

    ProfileIdentity {
        width: parent.width
        name: model.name
        url: model.url
        username: model.username
        showsVynBadge: model.agent
        presence: summary.store.presence
        presenceID: model.presenceID
        onlineDotScale: 0.5
        surface: Theme.popover
        groupAvatar: model.group ? tiles : null
    }

    ProfilePopoverModel {
        id: model

        store: summary.store
        subject: summary.subject
        onDone: summary.messaged()
    }

    Component {
        id: tiles

        ConversationAvatar {
            store: summary.store
            chat: model.chat
            size: 82
            surface: Theme.popover
        }
    }
}
