import QtQuick
import QtQuick.Templates as T
import Vyn

/// What a page is made of, one below the other. It scrolls, and what the keyboard reaches comes into view.
Flickable {
    id: page

    default property alias content: column.data
    /// At both sides.
    property real inset: Theme.cardInset
    property alias spacing: column.spacing
    property alias topPadding: column.topPadding
    property alias bottomPadding: column.bottomPadding
    readonly property Item reached: Window.activeFocusItem
    /// The keyboard is in a field, which needs the arrows itself.
    readonly property bool writing: !((reached as TextInput)?.readOnly ?? (reached as TextEdit)?.readOnly ?? true)

    function reveal(item: Item) {
        let within = item;
        while (within && within !== column)
            within = within.parent;
        if (!within)
            return;
        const top = item.mapToItem(column, 0, 0).y - Theme.space16;
        const bottom = top + item.height + 2 * Theme.space16;
        const lowest = Math.max(contentHeight - height, -topMargin);
        // Between these all of it is in view, or nothing else where it is higher than the page.
        const ends = [bottom - height, top - topMargin];
        contentY = Math.max(-topMargin, Math.min(Math.max(contentY, Math.min(...ends)), Math.max(...ends), lowest));
    }

    width: parent ? parent.width : implicitWidth
    height: parent ? parent.height : implicitHeight
    implicitWidth: column.implicitWidth + 2 * inset
    implicitHeight: column.implicitHeight
    contentHeight: column.height
    interactive: topMargin + contentHeight > height
    clip: interactive
    boundsBehavior: Flickable.StopAtBounds
    // A page itself has the keyboard while what it stood on is disabled for a moment.
    onReachedChanged: reached?.activeFocusOnTab && reveal(reached)
    Keys.forwardTo: ScrollKeys {
        page: page
        Keys.enabled: page.interactive && !page.writing
    }
    // Else a long page begins behind what lies over its upper edge.
    Component.onCompleted: contentY = -topMargin

    T.ScrollBar.vertical: ScrollBar {}

    Column {
        id: column

        x: page.inset
        width: page.width - 2 * x
        topPadding: Theme.space8
        bottomPadding: Theme.space16
        spacing: Theme.cardGap
    }
}
