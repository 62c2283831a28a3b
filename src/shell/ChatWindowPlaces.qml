import QtQml
import Vyn

/// Creates a window for each chat in `ChatWindowList`.
Instantiator {
    id: places

    required property AppStateViewModel app

    readonly property ChatWindowList chats: ChatWindowList {
        model: places.app
        onActivationRequested: row => (places.objectAt(row) as ChatWindow).bringToFront()
    }

    model: chats.rows

    delegate: ChatWindow {}
}
