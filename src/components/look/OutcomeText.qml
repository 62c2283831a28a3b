import QtQuick
import Vyn

/// What has come of something, be it good or not; empty for nothing. Screen readers say it, too.
Label {
    id: outcome

    readonly property alias voice: voice

    visible: text !== ""
    wrapMode: Text.Wrap

    Announcement {
        id: voice

        text: outcome.text
    }
}
