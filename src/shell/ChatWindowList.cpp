#include "ChatWindowList.h"

#include "AppStateViewModel.h"
#include "ChatWindows.h"

void ChatWindowList::begin() {
    connect(model, &AppStateViewModel::sessionBegan, this, &ChatWindowList::follow);
    follow();
}

void ChatWindowList::follow() {
    rows.set({});
    store = nullptr;
    if (!model->account())
        return;
    const auto& session = model->session();
    store = &session.get<ChatStore>();
    connect(&session.get<ChatWindows>(), &ChatWindows::opened, this, [this](const QString& room) {
        update();
        // Absent if the session is ending.
        if (const int row = rows.indexOf(room); row >= 0)
            Q_EMIT activationRequested(row);
    });
    update();
}

void ChatWindowList::update() {
    std::vector<ChatWindowRow> next;
    windows.observe([&] {
        if (store)
            for (const auto& [id, room] : store->windows.value())
                next.push_back({.id = id, .store = store, .room = room.get()});
    });
    rows.set(std::move(next));
}

#include "moc_ChatWindowList.cpp"
