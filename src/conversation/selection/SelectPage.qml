import QtQuick
import Vyn

/// Starts to select messages, beginning with this one.
QtObject {
    required property MessagePages pages
    property string messageId: pages.messageId

    function begin() {
        pages.selection.begin(messageId);
        destroy();
    }
}
