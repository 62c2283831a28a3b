import QtQuick
import Vyn

/// Who reacted to the message, and how.
MessagePopover {
    id: page

    contentItem: ReactionDetails {
        chips: reactions.chips
        onToggled: emoji => {
            page.close();
            Reactions.toggle(page.pages.room, page.pages.messageId, emoji);
        }
    }

    MessageReactions {
        id: reactions

        room: page.pages.room
        messageId: page.pages.messageId
    }
}
