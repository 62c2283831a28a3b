import QtQuick
import Vyn

/// Opens the panel for a question about messages.
QuickAskModel {
    id: page

    required property MessagePages pages
    required property var messages
    // Wait a moment before deleting the page, because `asked` is emitted after the draft has gone.
    readonly property Timer end: Timer {
        interval: 0
        running: !page.draft
        onTriggered: page.destroy()
    }

    function begin() {
        ask(messages, pages.conversation);
    }

    onAsked: messages => pages.selection.endOf(messages)
}
