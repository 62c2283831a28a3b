#include "ChatWindows.h"

#include "ChatStore.h"

void ChatWindows::open(const Chat& chat) {
    session.get<ChatStore>().prepareWindow(chat);
    Q_EMIT opened(chat.conversationId);
}

ChatWindows::Place ChatWindows::place() const {
    return session.get<ChatStore>().frontRoom.value().isEmpty() ? Place::mainWindow : Place::ownWindow;
}

void ChatWindows::show(const Chat& chat, Place place) {
    if (place == Place::ownWindow)
        return open(chat);
    auto& store = session.get<ChatStore>();
    store.select(chat);
    store.askedChat = chat.conversationId;
}

#include "moc_ChatWindows.cpp"
