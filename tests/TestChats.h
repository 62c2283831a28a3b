#pragma once

#include "Awaiting.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"

/// Loads a chat with its messages and details from the service.
inline std::shared_ptr<Conversation> loadedChat(Session session, const QString& id) {
    auto& store = session.get<ChatStore>();
    await(store.inbox.load({}));
    auto chat = store.conversation(*store.inbox.row(id));
    await(chat->historySync.load({}));
    await(chat->membership.loadDetails(false));
    return chat;
}

/// The QML code of a view that shows one chat. Its properties are `store`, `conversation` and `dark`.
inline QString chatView(int height) {
    return QStringLiteral(R"(ConversationView {
        property bool dark: false
        width: 700
        height: %1
        Component.onCompleted: Theme.mode = dark ? Theme.Dark : Theme.Light
        Rectangle { z: -1; anchors.fill: parent; color: Theme.content }
    })")
        .arg(height);
}

/// The QML code of a view that shows the selected chat and its side panel, like the main window. Its property
/// is `store`.
inline QString chatScreen(int height) {
    return QStringLiteral(R"(Item {
        id: window
        required property ChatStore store
        width: 1000
        height: %1
        Component.onCompleted: Theme.reducedMotion = true
        Repeater {
            model: window.store.active ? [window.store.active] : []
            ChatScreen {
                required property Conversation modelData
                anchors.fill: parent
                store: window.store
                conversation: modelData
            }
        }
    })")
        .arg(height);
}
