import QtQuick
import Vyn

/// Shows the answers to the message, beside the chat.
QtObject {
    required property MessagePages pages

    function begin() {
        pages.repliesWanted(pages.messageId);
        destroy();
    }
}
