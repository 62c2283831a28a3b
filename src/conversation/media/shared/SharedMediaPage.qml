import QtQuick
import Vyn

/// Everything that was shared in the chat.
SharedMediaSheet {
    required property MessagePages pages

    store: pages.store
    room: pages.room
    theme: pages.theme
    timeline: pages.timeline
    onMessageWanted: message => pages.timeline.jumpTarget = message
    onClosed: destroy()
}
