import QtQuick
import Vyn

/// Searches one chat, in a sheet over the window.
Item {
    id: view

    required property ChatStore store
    required property Conversation room
    /// The chat has a window of its own.
    property bool ownWindow: false
    /// It lies over the messages.
    readonly property bool covering: sheet.active

    /// The chat is to show this message.
    signal messageWanted(string message)

    function open() {
        sheet.active = true;
        sheet.item.open();
    }

    HistorySearchModel {
        id: model

        store: view.store
        room: view.room
        ownWindow: view.ownWindow
        onRestored: view.open()
        onMoved: sheet.item?.close()
    }

    Loader {
        id: sheet

        active: false

        sourceComponent: HistorySearchSheet {
            search: model
            onFound: message => {
                close();
                model.leave();
                view.messageWanted(message);
            }
            onClosed: sheet.active = false
        }
    }
}
