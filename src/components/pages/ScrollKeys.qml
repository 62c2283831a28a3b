import QtQuick

/// Handles the keys that scroll a page. The focused item has to forward its keys to this one.
Item {
    id: keys

    required property Flickable page

    signal scrolled

    function scroll(way: real) {
        const first = page.originY - page.topMargin;
        const last = page.originY + page.contentHeight + page.bottomMargin - page.height;
        page.contentY = Math.max(first, Math.min(page.contentY + way, last));
    }

    Keys.onPressed: event => {
        const line = 48;
        const ways = {
            [Qt.Key_Up]: -line,
            [Qt.Key_Down]: line,
            [Qt.Key_PageUp]: line - page.height,
            [Qt.Key_PageDown]: page.height - line,
            [Qt.Key_Home]: -page.contentHeight,
            [Qt.Key_End]: page.contentHeight
        };
        event.accepted = event.key in ways && !(event.modifiers & ~Qt.KeypadModifier);
        if (event.accepted) {
            scroll(ways[event.key]);
            scrolled();
        }
    }
}
