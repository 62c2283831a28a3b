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
    connect(&session.get<ChatWindows>(), &ChatWindows::opened, this, [this](const QString& conversation) {
        update();
        // Absent if the session is ending.
        if (const int row = rows.indexOf(conversation); row >= 0)
            Q_EMIT activationRequested(row);
    });
    update();
}

void ChatWindowList::update() {
    std::vector<ChatWindowRow> next;
    windows.observe([&] {
        if (store)
            for (const auto& [id, conversation] : store->windows.value())
                next.push_back({.id = id, .store = store, .conversation = conversation.get()});
    });
    rows.set(std::move(next));
}

#include "moc_ChatWindowList.cpp"
