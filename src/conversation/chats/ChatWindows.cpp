#include "ChatWindows.h"

#include "ChatStore.h"

void ChatWindows::open(const Chat& chat) {
    session.get<ChatStore>().prepareWindow(chat);
    Q_EMIT opened(chat.conversationId);
}

void ChatWindows::show(const Chat& chat) {
    auto& store = session.get<ChatStore>();
    if (!store.frontRoom.value().isEmpty())
        return open(chat);
    store.select(chat);
    store.askedChat = chat.conversationId;
}

#include "moc_ChatWindows.cpp"
