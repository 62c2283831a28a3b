import QtQuick
import Vyn

/// What became of a call.
CallLineSegmentView {
    required property MessageContent content

    theme: content.theme
    onTranscriptWanted: session => content.wanted("Transcript", { session: session })
}
