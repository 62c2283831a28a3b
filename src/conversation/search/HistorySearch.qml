import QtQuick
import Vyn

/// Searches one chat, in a sheet over the window.
Item {
    id: view

    required property ChatStore store
    required property Conversation conversation
    /// The chat has a window of its own.
    property bool ownWindow: false
    /// The sheet covers the messages.
    readonly property bool covering: sheet.wanted

    /// Emitted to show this message in the chat.
    signal messageWanted(string message)

    function open() {
        sheet.wanted = true;
    }

    HistorySearchModel {
        id: model

        store: view.store
        conversation: view.conversation
        ownWindow: view.ownWindow
        onRestored: view.open()
        onMoved: sheet.item?.close()
    }

    LazyView {
        id: sheet

        view: "HistorySearchSheet"
        values: ({ search: model })
        handlers: ({
            found: message => {
                sheet.item.close();
                model.leave();
                view.messageWanted(message);
            },
            closed: () => sheet.wanted = false
        })
        wanted: false
        // The sheet takes the focus on its own.
        focus: false
        onLoaded: item.open()
    }
}
