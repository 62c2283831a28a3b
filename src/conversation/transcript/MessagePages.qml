import QtQuick
import Vyn

/// Opens the popovers, dialogs and sheets of a chat's messages. This item covers the message list.
Item {
    id: pages

    required property ChatStore store
    required property Conversation room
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

    /// Opens the page of a feature, for example `HistoryPage.qml` for "History". The page gets `values` as
    /// its properties, and this item as `pages`. If it has a function `begin`, that is called instead of
    /// `open`. Pages have to destroy themselves after they have closed.
    function open(page: string, values: var) {
        const made = Qt.createComponent(page + "Page.qml").createObject(pages, Object.assign({ pages: pages }, values));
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
