import QtQuick
import Vyn

/// Opens the transcript of a call.
CallTranscriptSheet {
    required property MessagePages pages

    room: pages.room
    timeline: pages.timeline
    onClosed: destroy()
}
