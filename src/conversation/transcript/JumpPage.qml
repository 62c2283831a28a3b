import QtQuick
import Vyn

/// Jumps to a message of the chat. This page has no view of its own.
QtObject {
    required property TranscriptState timeline
    required property string messageId

    function begin() {
        timeline.jumpTarget = messageId;
        destroy();
    }
}
