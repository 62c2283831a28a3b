#include "ChatVisits.h"

#include "ChatJumps.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "ReadingPositions.h"
#include "TranscriptState.h"

#include <QScopeGuard>

namespace {

constexpr size_t most = 50;

} // namespace

ChatVisits::ChatVisits(MacSession session)
    : SessionPart(std::move(session))
    , chats(this->session.get<ChatStore>()) {
    canGoBack.setBinding([this] { return !past.value().empty(); });
    canGoForward.setBinding([this] { return !future.value().empty(); });
}

void ChatVisits::attach(const TranscriptState& transcript) {
    this->transcript = &transcript;
}

std::optional<ReadingPosition> ChatVisits::position(const Conversation& active) const {
    if (transcript && transcript->conversation.value() == &active && transcript->positioned)
        return transcript->savedPosition();
    return session.get<ReadingPositions>().at(active.id());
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
                 .filter = chats.read_focus()->filter};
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
    if (moving || !session.token())
        co_return false;
    moving = true;
    const auto done = qScopeGuard([this] { moving = false; });
    auto& from = direction == Direction::back ? past : future;
    auto& to = direction == Direction::back ? future : past;
    const auto origin = current();
    const auto* const shown = chats.active.value();

    while (!from.value().empty()) {
        const auto place = from.value().back();
        auto chat = chats.inbox.row(place.room);
        if (!chat) {
            std::vector<Chat> found;
            try {
                found = co_await lookupInboxRows(session, {place.room});
            } catch (const std::exception&) {
                co_return false;
            }
            const bool isStill = !from.value().empty() && from.value().back() == place;
            if (!isStill || !session.token() || chats.active.value() != shown)
                co_return false;
            chat = chats.inbox.row(place.room);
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
    if (!chat || !chat->visible() || chats.inbox.hidden.contains(place.room) ||
        chat->historyMembershipId != place.membership || chat->historyClearedSeq.value_or(0) != place.cleared)
        return false;
    const auto known = chats.retainedRoom(place.room);
    return !known || !known->accessDenied;
}

void ChatVisits::restore(const Place& place, const Chat& chat) {
    session.get<ReadingPositions>().set(place.room, place.position);
    chats.read_focus()->choose(place.filter);
    const auto* const active = chats.active.value();
    if (active && active->id() == place.room)
        revision = revision + 1;
    chats.select(chat, {.remembering = false});
    if (auto* const now = chats.active.value())
        now->get<ChatJumps>().pendingMainJump = QString();
}

#include "moc_ChatVisits.cpp"
