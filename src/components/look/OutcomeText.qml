import QtQuick
import Vyn

/// What has come of something, be it good or not; empty for nothing. Screen readers say it, too.
Label {
    id: outcome

    visible: text !== ""
    wrapMode: Text.Wrap

    Announcement {
        text: outcome.text
    }
}
