import QtQuick
import Vyn

/// Asks the agent about messages.
QuickAskPlace {
    id: page

    required property MessagePages pages
    required property var messages
    // It hears that they were asked about when the question has gone already.
    readonly property Timer end: Timer {
        interval: 0
        running: !page.draft
        onTriggered: page.destroy()
    }

    function begin() {
        ask(messages, pages.room);
    }

    store: pages.store
    onAsked: messages => pages.selection.endOf(messages)
}
