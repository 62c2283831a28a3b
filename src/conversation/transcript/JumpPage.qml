import QtQuick
import Vyn

/// Shows a message of the chat.
QtObject {
    required property MessagePages pages
    required property string messageId

    function begin() {
        pages.timeline.jumpTarget = messageId;
        destroy();
    }
}
