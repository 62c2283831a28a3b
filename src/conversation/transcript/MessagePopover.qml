import QtQuick
import Vyn

/// A popover beside a message. It closes when the row is reused for another message.
Popover {
    required property MessagePages pages
    readonly property string besides: pages.row?.messageId ?? ""

    function begin() {
        openAt(pages.mainPart());
    }

    padding: Theme.space14
    onBesidesChanged: close()
}
