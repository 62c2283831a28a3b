import QtQuick
import QtQuick.Templates as T
import Vyn

/// A list of texts to read. It is a single tab stop, in which the arrow keys move from text to text. A text
/// that is taller than the list is scrolled to its end first.
ListView {
    id: list

    /// The focused text, or null.
    readonly property Item reached: activeFocus ? currentItem : null

    /// Moves to the next text (1) or the previous one (-1). Returns false if there is none, or if more of the
    /// current one has to be shown first.
    function go(way: int): bool {
        const row = currentItem;
        const next = currentIndex + way;
        if (!row || next < 0 || next >= count)
            return false;
        const hidden = way > 0 ? row.y + row.height - contentY - height : contentY - row.y;
        if (row.height > height && hidden > 0)
            return false;
        positionViewAtIndex(next, ListView.Contain);
        currentIndex = next;
        // Leave space for the focus ring.
        scrolling.scroll(Math.max(0, currentItem.y + currentItem.height + Theme.space12 - contentY - height));
        scrolling.scroll(Math.min(0, currentItem.y - Theme.space12 - contentY));
        return true;
    }

    /// If the current text was scrolled out of view, moves the focus to a visible one.
    function follow() {
        if (!currentItem || (currentItem.y < contentY + height && currentItem.y + currentItem.height > contentY))
            return;
        const middle = contentY + height / 2;
        const seen = Math.max(indexAt(width / 2, middle), indexAt(width / 2, middle + spacing), 0);
        currentIndex = atYBeginning ? 0 : atYEnd ? count - 1 : seen;
    }

    clip: true
    activeFocusOnTab: true
    keyNavigationEnabled: false
    highlightFollowsCurrentItem: false
    boundsBehavior: Flickable.StopAtBounds
    Accessible.role: Accessible.List
    Keys.forwardTo: [steps, scrolling]

    T.ScrollBar.vertical: ScrollBar {}

    Item {
        id: steps

        Keys.onUpPressed: event => event.accepted = list.go(-1)
        Keys.onDownPressed: event => event.accepted = list.go(1)
    }

    ScrollKeys {
        id: scrolling

        page: list
        onScrolled: list.follow()
    }

    Item {
        parent: list.contentItem
        x: list.reached?.x ?? 0
        y: list.reached?.y ?? 0
        width: list.reached?.width ?? 0
        height: list.reached?.height ?? 0
        visible: list.reached !== null

        FocusRing {
            anchors.margins: -Theme.space6
            around: Theme.listRowRadius - 3
        }
    }
}
