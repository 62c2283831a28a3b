import QtQuick
import Vyn

/// Lets the user react with any emoji.
MessagePopover {
    id: page

    contentItem: EmojiPicker {
        focus: true
        onChosen: emoji => {
            page.close();
            Reactions.toggle(page.pages.conversation, page.pages.messageId, emoji);
        }
    }
}
