import QtQuick

/// Screen readers say each new text at once, wherever the keyboard is. While its page is hidden it waits, and what was
/// said once isn't said again when the page comes back.
Item {
    id: voice

    /// What holds now, such as a failure; empty for nothing.
    property string text
    property Saying last: null

    /// Says what has happened, even if the last thing was called the same.
    function tell(words: string) {
        last = words === "" ? null : saying.createObject(stand, { words: words });
        // They speak of what appears, and not of what changes.
        if (last)
            last.visible = true;
    }

    /// Its new text is heard elsewhere.
    function skip() {
        change.stop();
    }

    // Once all has changed that changes together.
    onTextChanged: change.restart()

    Timer {
        id: change

        interval: 0
        onTriggered: {
            if (voice.last)
                voice.last.end();
            voice.tell(voice.text);
        }
    }

    // Not on the page itself: readers would first tell of all that stands around it there.
    Item {
        id: stand

        parent: voice.Window.contentItem
        visible: voice.visible && parent !== null
    }

    component Saying: Item {
        required property string words

        function end() {
            visible = false;
            destroy();
        }

        width: 1
        height: 1
        visible: false
        Accessible.role: Accessible.Notification
        Accessible.name: words
        // They ask for the words a moment later.
        onVisibleChanged: visible ? destroy(10000) : end()
        // Else it appears once more when its page is taken apart.
        Component.onDestruction: visible = false
    }

    Component {
        id: saying

        Saying {}
    }
}
