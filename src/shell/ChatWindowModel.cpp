#include "ChatWindowModel.h"

void ChatWindowModel::begin() {
    title.setBinding([this] { return conversation->chat.value().name(); });
    active.onChange(this, &ChatWindowModel::updateFrontConversation);
    if (active)
        updateFrontConversation();
}

void ChatWindowModel::updateFrontConversation() {
    // Another window may become active before this one is notified that it isn't active any more.
    if (active)
        store->frontConversation = conversation->id();
    else if (store->frontConversation.value() == conversation->id())
        store->frontConversation = QString();
}

void ChatWindowModel::close() {
    store->closeWindow(*conversation.value());
}

#include "moc_ChatWindowModel.cpp"
