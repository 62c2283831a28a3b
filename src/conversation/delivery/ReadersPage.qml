import QtQuick
import Vyn

/// Shows who has read the message.
MessagePopover {
    id: page

    padding: Theme.space16

    contentItem: GroupMessageInfo {
        id: info

        room: page.pages.room
        messageId: page.pages.messageId
        onProfileWanted: (subject, picture) => reader.make(info, { subject: subject }).openBeside(picture)
    }

    PopupFactory {
        id: reader

        ProfilePopover {
            store: page.pages.store
        }
    }
}
