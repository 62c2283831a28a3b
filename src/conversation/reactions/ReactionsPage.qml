import QtQuick
import Vyn

/// Shows who reacted to the message, and how.
MessagePopover {
    id: page

    /// Points at the first reaction, not at the message.
    function begin() {
        const parts = pages.row.column.children;
        for (let index = 0; index < parts.length; ++index) {
            const first = (parts[index] as ReactionBar)?.first() ?? (parts[index] as BadgedElement)?.badge ?? null;
            if (first && parts[index].visible)
                return openAt(first);
        }
        openAt(pages.mainPart());
    }

    contentItem: ReactionDetails {
        reactions: reactions.rows
        onToggled: emoji => {
            page.close();
            Reactions.toggle(page.pages.conversation, page.pages.messageId, emoji);
        }
    }

    MessageReactions {
        id: reactions

        conversation: page.pages.conversation
        messageId: page.pages.messageId
    }
}
