import QtQuick
import Vyn

/// A message about a call that has ended.
CallLineSegmentView {
    required property MessageContent content

    theme: content.theme
    onTranscriptWanted: session => content.wanted("CallTranscriptSheet", { session: session })
}
