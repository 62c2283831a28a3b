#include "ChatVisits.h"

#include "ChatStore.h"
#include "InboxLookup.h"
#include "TranscriptState.h"

#include <QScopeGuard>

namespace {

constexpr size_t most = 50;

} // namespace

ChatVisits::ChatVisits(ChatStore& chats)
    : chats(chats) {
    canGoBack.setBinding([this] { return !past.value().empty(); });
    canGoForward.setBinding([this] { return !future.value().empty(); });
}

void ChatVisits::attach(const TranscriptState& transcript) {
    this->transcript = &transcript;
}

std::optional<ReadingPosition> ChatVisits::position(const Conversation& active) const {
    if (transcript && transcript->conversation.value() == &active && transcript->positioned)
        return transcript->savedPosition();
    return chats.readingPositions.at(active.id());
}

std::optional<ChatVisits::Place> ChatVisits::current() const {
    const auto* const active = chats.active.value();
    if (!active || active->accessDenied)
        return std::nullopt;
    const auto& chat = active->chat.value();
    return Place{.room = chat.conversationId,
                 .membership = chat.historyMembershipId,
                 .cleared = chat.historyClearedSeq.value_or(0),
                 .position = position(*active),
                 .filter = chats.focus.filter};
}

void ChatVisits::record() {
    future = Places();
    const auto place = current();
    auto places = past.value();
    if (!place || (!places.empty() && places.back() == *place))
        return;
    places.push_back(*place);
    if (places.size() > most)
        places.erase(places.begin());
    past = std::move(places);
}

Task<bool> ChatVisits::move(Direction direction) {
    if (moving || !chats.session.token())
        co_return false;
    moving = true;
    const auto done = qScopeGuard([this] { moving = false; });
    auto& from = direction == Direction::back ? past : future;
    auto& to = direction == Direction::back ? future : past;
    const auto origin = current();
    const auto* const shown = chats.active.value();

    while (!from.value().empty()) {
        const auto place = from.value().back();
        auto chat = chats.row(place.room);
        if (!chat) {
            std::vector<Chat> found;
            try {
                found = co_await lookupInboxRows(chats.session, {place.room});
            } catch (const std::exception&) {
                co_return false;
            }
            const bool isStill = !from.value().empty() && from.value().back() == place;
            if (!isStill || !chats.session.token() || chats.active.value() != shown)
                co_return false;
            chat = chats.row(place.room);
            if (!chat && !found.empty())
                chat = found.front();
        }
        auto left = from.value();
        left.pop_back();
        from = std::move(left);
        if (!isValid(place, chat))
            continue;
        if (origin) {
            auto places = to.value();
            places.push_back(*origin);
            to = std::move(places);
        }
        restore(place, *chat);
        co_return true;
    }
    co_return false;
}

/// A chat that was left, hidden or cleared since is no place to go back to.
bool ChatVisits::isValid(const Place& place, const std::optional<Chat>& chat) const {
    if (!chat || !chat->visible() || chats.hidden.contains(place.room) ||
        chat->historyMembershipId != place.membership || chat->historyClearedSeq.value_or(0) != place.cleared)
        return false;
    const auto known = chats.retainedRoom(place.room);
    return !known || !known->accessDenied;
}

void ChatVisits::restore(const Place& place, const Chat& chat) {
    chats.readingPositions.set(place.room, place.position);
    chats.focus.choose(place.filter);
    const auto* const active = chats.active.value();
    if (active && active->id() == place.room)
        revision = revision + 1;
    chats.select(chat, {.remembering = false});
    if (auto* const now = chats.active.value())
        now->pendingMainJump = QString();
}

#include "moc_ChatVisits.cpp"
