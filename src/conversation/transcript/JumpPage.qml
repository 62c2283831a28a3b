import QtQuick
import Vyn

/// Jumps to a message of the chat. This page has no view of its own.
QtObject {
    required property MessagePages pages
    required property string messageId

    function begin() {
        pages.timeline.jumpTarget = messageId;
        destroy();
    }
}
