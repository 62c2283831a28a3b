import QtQuick
import Vyn

/// Opens the popovers, dialogs and sheets of a chat's messages. This item covers the message list.
Item {
    id: pages

    required property ChatStore store
    required property Conversation conversation
    required property ChatTheme theme
    required property TranscriptState timeline
    required property MessageSelection selection
    /// The row of the message that the last page was opened for.
    property Item row: null
    property string messageId: ""
    /// The number of sheets that cover the chat.
    property int sheets: 0

    /// Emitted to show the replies to a message beside the chat.
    signal repliesWanted(string message)

    /// Opens a page from the QML file with this name, and sets its properties to `values`. If the page also has
    /// properties such as `conversation` or `messageId`, they are set, too: see `chat`. If it has a function
    /// `begin`, that is called instead of `open`. Pages are deleted after they have emitted `closed`. Those
    /// without this signal have to destroy themselves.
    function open(page: string, values: var) {
        const chat = {
            pages: pages,
            store: store,
            conversation: conversation,
            theme: theme,
            timeline: timeline,
            selection: selection,
            messageId: messageId
        };
        const file = Qt.createComponent(page + ".qml");
        const made = file.createObject(pages, Object.assign(InitialProperties.known(file, chat), values));
        // It also emits `closed` when it is deleted with this item. It has no `destroy` then.
        made.closed?.connect(() => made.destroy?.());
        if (made as Sheet)
            cover.createObject(pages, { target: made });
        made.begin ? made.begin() : made.open();
    }

    /// Returns the highest part of the row, which popovers point at.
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
