#include "ChatWindowModel.h"

void ChatWindowModel::begin() {
    title.setBinding([this] { return room->chat.value().name(); });
    active.onChange(this, &ChatWindowModel::updateFrontRoom);
    if (active)
        updateFrontRoom();
}

void ChatWindowModel::updateFrontRoom() {
    // Another window may become active before this one is notified that it isn't active any more.
    if (active)
        store->frontRoom = room->id();
    else if (store->frontRoom.value() == room->id())
        store->frontRoom = QString();
}

void ChatWindowModel::close() {
    store->closeWindow(*room.value());
}

#include "moc_ChatWindowModel.cpp"
