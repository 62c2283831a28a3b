import QtQuick
import Vyn

/// One chat in a window of its own.
AppWindow {
    id: window

    required property ChatStore store
    required property Conversation room

    title: model.title
    minimumContentSize: Qt.size(440, 360)
    size: Qt.size(WindowSize.chatWidth, 680)
    settingsKey: "chat"
    visible: true
    // The window is deleted when it is removed from the model.
    onClosing: model.close()

    ChatWindowModel {
        id: model

        store: window.store
        room: window.room
        active: window.active
    }

    ChatScreen {
        anchors.fill: parent
        focus: true
        store: window.store
        room: window.room
        ownWindow: true
    }
}
