import QtQuick

/// Lets screen readers announce each new text immediately, wherever the focus is. If the page is hidden, the
/// text is announced when the page appears. Texts that were announced before aren't repeated.
Item {
    id: voice

    /// The text to announce, such as an error message, or empty.
    property string text
    property Saying last: null

    /// Announces a result, even if it has the same text as the previous one.
    function announce(words: string) {
        last = words === "" ? null : saying.createObject(stand, { words: words });
        // Screen readers announce items that appear, but not items whose text changes.
        if (last)
            last.visible = true;
    }

    /// Doesn't announce the latest text, because it is announced elsewhere.
    function skip() {
        change.stop();
    }

    // Wait until all properties that change together have changed.
    onTextChanged: change.restart()

    Timer {
        id: change

        interval: 0
        onTriggered: {
            if (voice.last)
                voice.last.end();
            voice.announce(voice.text);
        }
    }

    // Not a child of the page: screen readers would first describe the items around it there.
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
        // Screen readers ask for the name a moment later, so keep the item for a while.
        onVisibleChanged: visible ? destroy(10000) : end()
        // Otherwise, it is announced again when its page is deleted.
        Component.onDestruction: visible = false
    }

    Component {
        id: saying

        Saying {}
    }
}
