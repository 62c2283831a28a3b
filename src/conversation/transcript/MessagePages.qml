import QtQuick
import Vyn

/// What the messages of a chat lead to: small pages beside a message, questions, sheets. It lies over the list.
Item {
    id: pages

    required property ChatStore store
    required property Conversation room
    required property ChatTheme theme
    required property TranscriptState timeline
    required property MessageSelection selection
    /// The row of the message that all this is about.
    property Item row: null
    property string messageId: ""
    /// How many sheets lie over the chat.
    property int sheets: 0

    /// The answers to a message shall stand beside the chat.
    signal repliesWanted(string message)

    /// Opens a feature's own page: `HistoryPage.qml` for "History", read when it is first wanted. It gets the values,
    /// and as `pages` all that is here: the chat, and the message that it is about. Its function `begin` opens it, where
    /// it takes more than to `open` it. It destroys itself once it has closed.
    function open(page: string, values: var) {
        const made = Qt.createComponent(page + "Page.qml").createObject(pages, Object.assign({ pages: pages }, values));
        if (made as Sheet)
            cover.createObject(pages, { target: made });
        made.begin ? made.begin() : made.open();
    }

    /// What the eye takes for the message: pages point there.
    function mainPart(): Item {
        let main = row.column;
        let height = 0;
        for (let index = 0; index < row.column.children.length; ++index) {
            const part = row.column.children[index];
            if (part.visible && part.height > height) {
                main = part;
                height = part.height;
            }
        }
        return main;
    }

    Component {
        id: cover

        Connections {
            function onAboutToShow() {
                ++pages.sheets;
            }

            function onClosed() {
                --pages.sheets;
                destroy();
            }
        }
    }
}
