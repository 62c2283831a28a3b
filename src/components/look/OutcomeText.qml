import QtQuick
import Vyn

/// Shows the result of an action, be it good or bad. Screen readers announce it. Hidden while it is empty.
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
