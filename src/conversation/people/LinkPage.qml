import QtQuick
import Vyn

/// Opens a link in a message.
ProfileLinks {
    required property MessagePages pages
    required property url link

    function begin() {
        open(link, pages.mainPart());
    }

    onEnded: destroy()
}
