#include "ChatStore.h"

#include "StartAndWait.h"

#include <algorithm>

// The life of the store, and its rows.

namespace {

constexpr int pageSize = 50;
constexpr size_t cachedRows = 500;

} // namespace

ChatStore::ChatStore(MacSession session)
    : session(std::move(session))
    , hidden(this->session)
    , marks(this->session)
    , readingPositions(this->session)
    , deliveryQueue(this->session, [this] { return load({}); })
    , reads(this->session) {
    connect(this, &ChatStore::cleared, this, [this](const QString& room) { readingPositions.clear(room); });
    scope.start(restore());
}

ChatStore::~ChatStore() {
    // Views may hold chats a little longer.
    for (const auto& [id, room] : rooms)
        if (const auto chat = room.lock())
            release(*chat);
}

/// Shows what the disk holds: the rows of the inbox, and the chat that was shown last.
Task<> ChatStore::restore() {
    if (const auto recent = session.recent()) {
        auto rows = (co_await recent->read<std::vector<Chat>>()).value_or(std::vector<Chat>());
        const auto last = co_await recent->lastChat();
        pages = std::max(1, int(rows.size() + pageSize - 1) / pageSize);
        // Rows may have come while the disk was read.
        std::erase_if(rows, [this](const Chat& chat) { return row(chat.conversationId).has_value(); });
        rows.insert(rows.begin(), chats.value().begin(), chats.value().end());
        setChats(std::move(rows));
        if (last && !selection && !hidden.contains(last->conversationId))
            show(conversation(row(last->conversationId).value_or(*last)));
    }
    restored.give({});
}

void ChatStore::attachWindow() {
    attached = true;
    updateRooms();
    if (listener.isRunning()) {
        receive(ChatEvent("connected"));
        return;
    }
    listener = scope.start([this]() -> Task<> {
        co_await load({});
        co_await events.listen(session, [this](const ChatEvent& event) {
            if (event.type == u"connected")
                deliveryQueue.resume();
            receive(event);
        });
    });
}

void ChatStore::detachWindow() {
    attached = false;
    windowActive = false;
    if (selection && !isOpen(*selection))
        selection->clearTyping();
    updateRooms();
}

void ChatStore::stopListening() {
    stopped = true;
    attached = false;
    for (const auto& [id, chat] : windows.value())
        keepForViews(chat);
    windows = std::map<QString, std::shared_ptr<Conversation>>();
    frontRoom = QString();
    refreshRetry.stop();
    reads.stop();
    deliveryQueue.stop();
    scope.cancelAll();
}

/// Work that its callers wait for, but that ends with the store and not with them.
Task<> ChatStore::own(Task<> work) {
    co_await startAndWait(scope, [work = std::move(work)]() mutable { return std::move(work); });
}

std::optional<Chat> ChatStore::row(const QString& id) const {
    const auto found = std::ranges::find(chats.value(), id, &Chat::conversationId);
    return found == chats.value().end() ? std::nullopt : std::optional(*found);
}

void ChatStore::setChats(std::vector<Chat> rows) {
    if (rows == chats.value())
        return;
    chats = rows;
    const auto recent = session.recent();
    // Before that the disk knows more.
    if (!recent || !restored.isGiven())
        return;
    rows.resize(std::min(rows.size(), cachedRows));
    recent->save(std::move(rows));
}

void ChatStore::changeChat(const QString& id, const std::function<void(Chat&)>& change) {
    if (const auto room = retainedRoom(id)) {
        auto changed = room->chat.value();
        change(changed);
        room->chat = changed;
    }
    auto rows = chats.value();
    const auto found = std::ranges::find(rows, id, &Chat::conversationId);
    if (found == rows.end())
        return;
    change(*found);
    setChats(std::move(rows));
}

/// At the top, unless the inbox has it.
void ChatStore::insertRow(const Chat& chat) {
    if (row(chat.conversationId))
        return;
    auto rows = chats.value();
    rows.insert(rows.begin(), chat);
    setChats(std::move(rows));
}

#include "moc_ChatStore.cpp"
