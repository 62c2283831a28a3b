import QtQuick
import Vyn

/// Shows the replies to the message beside the chat.
QtObject {
    required property MessagePages pages

    function begin() {
        pages.repliesWanted(pages.messageId);
        destroy();
    }
}
