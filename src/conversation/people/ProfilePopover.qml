import QtQuick
import Vyn

/// Who somebody is. The user can write to them from here.
Popover {
    id: popover

    required property ChatStore store
    required property profileSubject subject
    property bool offersMessage: true

    /// The chat with them is open.
    signal messaged

    padding: 22
    contentWidth: 228
    onOpened: model.load()

    ProfilePopoverModel {
        id: model

        store: popover.store
        subject: popover.subject
        onDone: {
            popover.close();
            popover.messaged();
        }
    }

    contentItem: ProfileCard {
        creator: model.creator
        bio: model.bio
        error: model.error
        canMessage: popover.offersMessage && model.canMessage
        opening: model.opening
        onMessageWanted: model.message()

        ProfileIdentity {
            width: parent.width
            name: model.name
            url: model.url
            username: model.username
            showsVynBadge: model.agent
            presence: popover.store.presence
            presenceID: model.presenceID
            onlineDotScale: 0.5
            surface: Theme.popover
            groupAvatar: model.group ? tiles : null
        }
    }

    Component {
        id: tiles

        RoomAvatar {
            store: popover.store
            chat: model.chat
            size: 82
            surface: Theme.popover
        }
    }
}
