import QtQuick
import QtQuick.Templates as T
import Vyn

/// Texts that are read one after another: one stop for the Tab key, in which the arrows go from text to text. What is
/// higher than the list is scrolled to its end first.
ListView {
    id: list

    /// The text that the keyboard is at; null for none.
    readonly property Item reached: activeFocus ? currentItem : null

    /// False where there is none, or more to see of this one.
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
        // Its ring needs some room.
        scrolling.scroll(Math.max(0, currentItem.y + currentItem.height + Theme.space12 - contentY - height));
        scrolling.scroll(Math.min(0, currentItem.y - Theme.space12 - contentY));
        return true;
    }

    /// The keyboard leaves what was scrolled out of sight.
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
