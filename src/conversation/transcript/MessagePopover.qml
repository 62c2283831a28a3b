import QtQuick
import Vyn

/// A small page beside a message. It goes when the row takes another one.
Popover {
    required property MessagePages pages
    readonly property string besides: pages.row?.messageId ?? ""

    function begin() {
        openAt(pages.mainPart());
    }

    padding: Theme.space14
    onBesidesChanged: close()
    onClosed: destroy()
}
