import QtQuick
import Vyn

/// The frame of a settings page: the title, with the content below it.
PageColumn {
    id: page

    property string title
    /// The distance from the title to the first group.
    property real titleGap: Theme.groupGap

    function turn(pages: int) {
        const lowest = Math.max(contentHeight - height, 0);
        contentY = Math.max(-topMargin, Math.min(contentY + pages * (height - Theme.space40), lowest));
    }

    inset: Math.max(Theme.pageMargin, (width - 620) / 2)
    topMargin: 28
    topPadding: 18
    bottomPadding: 36
    spacing: Theme.groupGap

    // Some pages contain nothing that takes the focus, and couldn't be scrolled by keyboard otherwise.
    Shortcut {
        sequence: "PgDown"
        onActivated: page.turn(1)
    }

    Shortcut {
        sequence: "PgUp"
        onActivated: page.turn(-1)
    }

    Label {
        width: parent.width
        bottomPadding: page.titleGap - page.spacing
        style: Label.Display
        wrapMode: Text.Wrap
        text: page.title
        Accessible.role: Accessible.Heading
    }
}
