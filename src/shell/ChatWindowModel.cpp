#include "ChatWindowModel.h"

ChatWindowModel::ChatWindowModel() {
    title.setBinding([this] { return room.value() ? room->chat.value().name() : QString(); });
    activeChange = active.addNotifier([this] { claim(); });
}

void ChatWindowModel::claim() {
    // Another window may have come to the front before this one is told that it has left it.
    if (active)
        store->frontRoom = room->id();
    else if (store->frontRoom.value() == room->id())
        store->frontRoom = QString();
}

void ChatWindowModel::close() {
    store->closeWindow(*room.value());
}

#include "moc_ChatWindowModel.cpp"
