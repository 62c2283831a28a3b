import QtQuick
import QtQuick.Templates as T
import Vyn

/// The content of a page, arranged in a column. It scrolls, and always shows the focused item.
Flickable {
    id: page

    default property alias content: column.data
    /// The margin on both sides.
    property real inset: Theme.cardInset
    property alias spacing: column.spacing
    property alias topPadding: column.topPadding
    property alias bottomPadding: column.bottomPadding
    /// How much higher the content would have to be to fill another page below the visible one.
    readonly property real missing: contentY + 2 * height - contentHeight
    readonly property Item reached: Window.activeFocusItem
    /// A text field has the focus, and needs the arrow keys itself.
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
        // Between these two positions, the whole item is visible, or it fills the page if it is taller.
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
    // Ignore the page itself, which has the focus while the focused item is disabled for a moment.
    onReachedChanged: reached?.activeFocusOnTab && reveal(reached)
    Keys.forwardTo: ScrollKeys {
        page: page
        Keys.enabled: page.interactive && !page.writing
    }
    // Otherwise, the beginning of a long page is hidden by items that cover its upper edge.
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
