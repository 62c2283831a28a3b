import QtQml
import Vyn

/// The windows of chats, one for each that has any.
Instantiator {
    id: places

    required property AppStateViewModel app

    readonly property ChatWindowList chats: ChatWindowList {
        model: places.app
        onWanted: row => (places.objectAt(row) as ChatWindow).comeForward()
    }

    model: chats.rows

    delegate: ChatWindow {}
}
