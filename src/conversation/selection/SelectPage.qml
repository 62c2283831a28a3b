import QtQuick
import Vyn

/// Lets the person select messages, this one first.
QtObject {
    required property MessagePages pages
    property string messageId: pages.messageId

    function begin() {
        pages.selection.begin(messageId);
        destroy();
    }
}
