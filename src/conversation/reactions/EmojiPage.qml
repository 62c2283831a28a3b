import QtQuick
import Vyn

/// Every emoji to react with.
MessagePopover {
    id: page

    contentItem: EmojiPicker {
        focus: true
        onChosen: emoji => {
            page.close();
            Reactions.toggle(page.pages.room, page.pages.messageId, emoji);
        }
    }
}
