import QtQuick
import Vyn

/// Emoji and stickers in a popover, beside the button that opens it.
Popover {
    id: popover

    required property Conversation conversation

    signal chosen(string emoji)
    signal sent

    padding: 0
    onAboutToShow: choices.begin()

    contentItem: ComposerTray {
        id: choices

        focus: true
        conversation: popover.conversation
        onChosen: emoji => {
            popover.close();
            popover.chosen(emoji);
        }
        onSent: {
            popover.close();
            popover.sent();
        }
    }
}
