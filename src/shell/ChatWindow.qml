import QtQuick
import Vyn

/// One chat in a window of its own.
AppWindow {
    id: window

    required property ChatStore store
    required property Conversation conversation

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
        conversation: window.conversation
        active: window.active
    }

    ChatScreen {
        anchors.fill: parent
        focus: true
        store: window.store
        conversation: window.conversation
        ownWindow: true
    }
}
