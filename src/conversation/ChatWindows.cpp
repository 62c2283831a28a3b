/*
 * The store prepares the chat before the signal goes out.
 */
#include "ChatWindows.h"

#include "ChatStore.h"

void ChatWindows::open(const Chat& chat) {
    session.get<ChatStore>().prepareWindow(chat);
    Q_EMIT opened(chat.conversationId);
}

#include "moc_ChatWindows.cpp"
