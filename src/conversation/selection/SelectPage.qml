import QtQuick
import Vyn

/// Starts to select messages, beginning with this one.
QtObject {
    required property MessageSelection selection
    required property string messageId

    function begin() {
        selection.begin(messageId);
        destroy();
    }
}
