import QtQuick
import Vyn

/// The frame of a settings page: its title, and what is put in below it.
PageColumn {
    id: page

    property string title
    /// To the first group.
    property real titleGap: Theme.groupGap

    inset: Math.max(Theme.pageMargin, (width - 620) / 2)
    topPadding: 18
    bottomPadding: 36
    spacing: Theme.groupGap

    Label {
        width: parent.width
        bottomPadding: page.titleGap - page.spacing
        style: Label.Display
        wrapMode: Text.Wrap
        text: page.title
        Accessible.role: Accessible.Heading
    }
}
