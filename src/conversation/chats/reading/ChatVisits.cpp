#include "ChatVisits.h"

#include "ChatJumps.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "ReadingPositions.h"
#include "SearchedChats.h"
#include "UserInput.h"

#include <QScopeGuard>

namespace {

constexpr size_t maximum = 50;

} // namespace

ChatVisits::ChatVisits(Session session)
    : SessionPart(std::move(session))
    , chats(this->session.get<ChatStore>()) {
    canGoBack.setBinding([this] { return !past.value().empty(); });
    canGoForward.setBinding([this] { return !future.value().empty(); });
}

void ChatVisits::clearSearch() {
    search.restore({});
    expanded = false;
}

void ChatVisits::showOverview() {
    expanded = false;
    search.restore({.query = {.text = search.query.value().term()}});
}

std::optional<SearchPlace> ChatVisits::takeSearch(const QString& conversation) {
    const auto search = std::exchange(restoredSearch, std::nullopt);
    return search && search->first == conversation ? std::optional(search->second) : std::nullopt;
}

void ChatVisits::openSearchResult(const Chat& chat, const QString& message) {
    record();
    chats.select(chat, {.remembering = false});
    if (auto* const active = chats.active.value())
        active->get<ChatJumps>().pendingMainJump = message;
}

std::optional<QString> ChatVisits::openConversation() const {
    const auto* const active = chats.active.value();
    return active ? std::optional(active->id()) : std::nullopt;
}

std::optional<ChatVisits::Place> ChatVisits::current(const std::optional<SearchPlace>& inChat) {
    const auto* const active = chats.active.value();
    const bool isPlain = !active && !chats.showingContacts && search.query.value().term().isEmpty();
    if (isPlain || (active && active->accessDenied))
        return std::nullopt;
    Place place{.people = chats.showingContacts,
                .search = search.place(),
                .expanded = expanded,
                .filter = chats.read_focus()->filter,
                .inChat = inChat};
    if (active) {
        const auto& chat = active->chat.value();
        place.conversation = chat.conversationId;
        place.membership = chat.historyMembershipId;
        place.cleared = chat.historyClearedSeq.value_or(0);
        Q_EMIT leaving();
        place.position = session.get<ReadingPositions>().at(active->id());
    }
    return place;
}

void ChatVisits::record(const std::optional<SearchPlace>& inChat) {
    future = Places();
    const auto place = current(inChat);
    auto places = past.value();
    if (!place || (!places.empty() && places.back() == *place))
        return;
    places.push_back(*place);
    if (places.size() > maximum)
        places.erase(places.begin());
    past = std::move(places);
}

Task<bool> ChatVisits::move(Direction direction, std::optional<SearchPlace> inChat) {
    if (moving || !session.token())
        co_return false;
    moving = true;
    const UserAction userAction;
    const auto done = qScopeGuard([this] { moving = false; });
    auto& from = direction == Direction::back ? past : future;
    auto& to = direction == Direction::back ? future : past;
    const auto origin = current(inChat);
    const auto conversation = openConversation();
    const auto query = search.query.value();
    SearchedChats conversations;

    while (!from.value().empty()) {
        const auto place = from.value().back();
        auto chat = place.conversation ? chats.inbox.row(*place.conversation) : std::nullopt;
        if (place.conversation && !(chat && chat->visible())) {
            try {
                conversations =
                    co_await SearchedChats::resolve(conversations, {*place.conversation}, session);
            } catch (const std::exception&) {
                co_return false;
            }
            const bool isStill = !from.value().empty() && from.value().back() == place;
            if (!isStill || !userAction.isLatest() || !session.token() ||
                openConversation() != conversation || search.query != query)
                co_return false;
            chat = chats.inbox.row(*place.conversation);
            if (const auto* const found = conversations.find(*place.conversation);
                found && !(chat && chat->visible()))
                chat = *found;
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
        restore(place, chat);
        co_return true;
    }
    co_return false;
}

/// Excludes chats that were left, hidden or cleared since then.
bool ChatVisits::isValid(const Place& place, const std::optional<Chat>& chat) const {
    if (!place.conversation)
        return true;
    if (!chat || !chat->visible() || chats.inbox.hidden.contains(*place.conversation) ||
        chat->historyMembershipId != place.membership || chat->historyClearedSeq.value_or(0) != place.cleared)
        return false;
    const auto known = chats.retainedConversation(*place.conversation);
    return !known || !known->accessDenied;
}

void ChatVisits::restore(const Place& place, const std::optional<Chat>& chat) {
    if (place.conversation) {
        if (!place.people)
            session.get<ReadingPositions>().set(*place.conversation, place.position);
        if (place.inChat)
            restoredSearch = {*place.conversation, *place.inChat};
    }
    if (place.people)
        chats.showingContacts = true;
    search.restore(place.search);
    expanded = place.expanded;
    chats.read_focus()->choose(place.filter);
    if (!place.people && openConversation() == place.conversation)
        revision = revision + 1;
    chats.select(chat, {.remembering = false});
    // Hide the contacts only now. Otherwise, the previously open chat would appear for a moment, and its view
    // would take the search.
    if (!place.people)
        chats.showingContacts = false;
    if (auto* const now = chats.active.value())
        now->get<ChatJumps>().pendingMainJump = QString();
}

#include "moc_ChatVisits.cpp"
