import QtQuick
import Vyn

/// Who has read the message.
MessagePopover {
    id: page

    padding: Theme.space16

    contentItem: GroupMessageInfo {
        id: info

        room: page.pages.room
        messageId: page.pages.messageId
        onProfileWanted: (subject, picture) => reader.createObject(info, { subject: subject }).openBeside(picture)
    }

    Component {
        id: reader

        ProfilePopover {
            store: page.pages.store
            onClosed: destroy()
        }
    }
}
