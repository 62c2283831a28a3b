#include "ChatStore.h"

ChatStore::ChatStore(MacSession session)
    : session(std::move(session)) {}

ChatStore::~ChatStore() = default;

void ChatStore::attachWindow() {
    if (listener.isRunning()) {
        Q_EMIT received(ChatEvent("connected"));
        return;
    }
    listener =
        scope.start(events.listen(session, [this](const ChatEvent& event) { Q_EMIT received(event); }));
}

void ChatStore::stopListening() {
    listener.reset();
}

#include "moc_ChatStore.cpp"
