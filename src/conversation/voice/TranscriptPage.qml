import QtQuick
import Vyn

/// What was said in a voice session.
CallTranscriptSheet {
    required property MessagePages pages

    room: pages.room
    timeline: pages.timeline
    onClosed: destroy()
}
