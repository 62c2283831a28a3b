#include "ChatWindows.h"

#include "ChatStore.h"

void ChatWindows::open(const Chat& chat) {
    session.get<ChatStore>().prepareWindow(chat);
    Q_EMIT opened(chat.conversationId);
}

ChatWindows::Place ChatWindows::place() const {
    return {.isOwn = !session.get<ChatStore>().frontConversation.value().isEmpty()};
}

void ChatWindows::show(const Chat& chat, const Place& place) {
    if (!place.userAction.isLatest())
        return;
    if (place.isOwn)
        return open(chat);
    session.get<ChatStore>().bringForward(chat);
}

#include "moc_ChatWindows.cpp"
