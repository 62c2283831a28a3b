/*
 * Hands out one shared object per chat id and decides how long it lives. The map of rooms holds
 * weak references, so a chat stays alive through the selection, a window, the recent list, a
 * running import or another holder. select() moves the old selection to the recent list and show()
 * installs the new one, while windows change through setWindow(). Both paths end in updateRooms(),
 * which rebuilds the set of watched chats.
 */
#include "ChatStore.h"

#include <QGuiApplication>
#include <algorithm>

// Which chats are open, and which stay at hand.

namespace {

constexpr size_t recentCount = 5;
constexpr size_t longHistory = 1000;

} // namespace

std::shared_ptr<Conversation> ChatStore::retainedRoom(const QString& id) const {
    // The value is dropped on purpose: reading it lets a binding that looks up a chat run again
    // once conversation() has made one.
    roomsMade.value();
    const auto found = rooms.find(id);
    return found == rooms.end() ? nullptr : found->second.lock();
}

std::shared_ptr<Conversation> ChatStore::conversation(const Chat& row) {
    if (const auto known = retainedRoom(row.conversationId)) {
        known->updateFromInbox(row);
        return known;
    }
    const auto chat = std::make_shared<Conversation>(row, session);
    chat->historySync.refreshInterrupted = [this] { scheduleRecovery(); };
    // The callback belongs to the chat, so it captures a plain pointer; a shared one would form a
    // cycle and keep the chat alive for good.
    chat->fileImports.didChange = [this, room = chat.get()] { keepWhileImporting(room->shared_from_this()); };
    std::erase_if(rooms, [](const auto& room) { return room.second.expired(); });
    rooms[row.conversationId] = chat;
    roomsMade = roomsMade + 1;
    return chat;
}

/// The chat tells the store nothing any longer.
void ChatStore::release(Conversation& chat) {
    chat.historySync.refreshInterrupted = nullptr;
    chat.fileImports.didChange = nullptr;
}

std::map<QString, std::shared_ptr<Conversation>> ChatStore::openRooms() const {
    auto open = windows.value();
    // A selection behind the contacts is not open, though it stays selected and updateRooms()
    // still watches it.
    if (attached && !showingContacts && selection)
        open[selection->id()] = selection;
    return open;
}

bool ChatStore::isOpen(const Conversation& chat) const {
    const auto open = openRooms();
    const auto found = open.find(chat.id());
    // Compares the object too, so an older object with the same id does not pass as open.
    return found != open.end() && found->second.get() == &chat;
}

void ChatStore::select(std::optional<Chat> chat, Selection options) {
    if (chat)
        marks.mark(chat->conversationId, false);
    // Choosing what is already selected only clears its mark; it adds no visit and leaves the
    // recent list alone.
    if (chat ? selection && selection->id() == chat->conversationId : !selection)
        return;
    if (chat && options.remembering)
        visits.record();
    const auto next = chat ? conversation(*chat) : nullptr;
    // The chat to be shown leaves the list, so it can't appear there twice once it is deselected.
    std::erase(recentRooms, next);
    if (selection)
        selection->showFailedSend = false;
    if (selection && !selection->accessDenied) {
        if (!windows.value().contains(selection->id()))
            selection->clearTyping();
        // A history of 1000 messages is still kept here, one of 1001 is not.
        if (selection->history().messages.size() <= longHistory)
            recentRooms.insert(recentRooms.begin(), selection);
        // One call adds at most one chat, so dropping one is enough: with six, the last and least
        // recent goes.
        if (recentRooms.size() > recentCount)
            recentRooms.pop_back();
    }
    show(next);
    if (const auto recent = session.recent())
        recent->remember(chat ? &*chat : nullptr);
}

void ChatStore::show(std::shared_ptr<Conversation> chat) {
    keepForViews(std::exchange(selection, std::move(chat)));
    active = selection.get();
    updateRooms();
}

/// Views that are about to go still look at a chat that is no longer shown.
void ChatStore::keepForViews(std::shared_ptr<Conversation> chat) {
    // The task does nothing; its capture holds the chat until the scope lets go of the task.
    if (chat)
        scope.start([chat = std::move(chat)]() -> Task<> { co_return; });
}

void ChatStore::keepWhileImporting(std::shared_ptr<Conversation> chat) {
    if (chat->fileImports.running) {
        // This reference keeps the chat alive even if it is deselected or its window closes during
        // the import.
        importing[chat->id()] = std::move(chat);
        return;
    }
    // The parameter still owns the chat, so erasing the entry can't destroy the object whose
    // callback is running.
    importing.erase(chat->id());
    // Its import is just ending.
    keepForViews(std::move(chat));
}

void ChatStore::prepareWindow(const Chat& chat) {
    if (!session.token())
        return;
    marks.mark(chat.conversationId, false);
    setWindow(chat.conversationId, conversation(chat));
}

void ChatStore::closeWindow(const Conversation& chat) {
    const auto id = chat.id();
    const auto found = windows.value().find(id);
    if (found == windows.value().end() || found->second.get() != &chat)
        return;
    // Keeps the chat alive past setWindow(), which drops the window's own reference.
    const auto closed = found->second;
    if (frontRoom.value() == id)
        frontRoom = QString();
    setWindow(id, nullptr);
    // The same chat may still be open as the selection, and its typing indicators are then still
    // needed.
    if (!isOpen(*closed))
        closed->clearTyping();
}

void ChatStore::setWindow(const QString& id, std::shared_ptr<Conversation> chat) {
    auto changed = windows.value();
    // For an id without a window this inserts a null entry, which keepForViews() ignores and the
    // next step fills or erases.
    keepForViews(changed[id]);
    if (chat)
        changed[id] = std::move(chat);
    else
        changed.erase(id);
    windows = std::move(changed);
    updateRooms();
}

void ChatStore::forgetRecent(const QString& id) {
    std::erase_if(recentRooms, [&](const auto& chat) { return chat->id() == id; });
    updateRooms();
}

/// Brings the channel's subscriptions up to date.
void ChatStore::updateRooms() {
    if (stopped || (!attached && !listener.isRunning()))
        return;
    // A set, because the selection can also have a window and must be watched once.
    QSet<QString> watched;
    for (const auto& [id, chat] : windows.value())
        watched.insert(id);
    for (const auto& chat : recentRooms)
        watched.insert(chat->id());
    if (selection)
        watched.insert(selection->id());
    scope.start(events.watch(watched));
}

/// The chat that the user looks at; empty for none.
QString ChatStore::viewedRoom() const {
    if (!QGuiApplication::focusWindow())
        return {};
    // A chat window in front wins over the selection of the main window.
    if (!frontRoom.value().isEmpty())
        return frontRoom;
    return selection && !showingContacts && windowActive ? selection->id() : QString();
}
