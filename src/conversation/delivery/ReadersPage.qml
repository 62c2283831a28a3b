import QtQuick
import Vyn

/// Shows who has read the message.
MessagePopover {
    id: page

    padding: Theme.space16

    contentItem: GroupMessageInfo {
        id: info

        conversation: page.pages.conversation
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
