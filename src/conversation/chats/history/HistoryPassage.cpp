#include "HistoryPassage.h"

#include "APIRequest.h"
#include "Clock.h"
#include "ConversationRequests.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "NetworkError.h"

#include <QCoreApplication>
#include <QScopeGuard>
#include <limits>

namespace {

constexpr int passageSize = 100;
constexpr int sinceSize = 80;
/// How many messages are shown after the one for which a passage is opened.
constexpr qint64 newerContext = 30;

NetworkError unavailable() {
    return NetworkError(NetworkError::Kind::unavailable);
}
NetworkError invalidResponse() {
    return NetworkError(NetworkError::Kind::invalidResponse);
}

std::optional<qint64> numberOf(const std::optional<QString>& cursor) {
    bool isNumber = false;
    const auto number = cursor.value_or(QString()).toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

bool countsAsUnread(const ChatMessage& message, const QString& account) {
    return message.visible() && !message.isOwn(account) && message.content.contentType != u"tickle" &&
           message.content.contentType != u"activity";
}

} // namespace

HistoryPassage::HistoryPassage(Conversation* conversation)
    : conversation(conversation)
    , heldConversation(conversation->weak_from_this().lock())
    , revision(conversation->revision) {}

void HistoryPassage::setHistory(History history) {
    slice = std::move(history);
    shown = this->history().transcript();
}

HistoryPassage::Opening HistoryPassage::open(Conversation* conversation, QString id) {
    const auto passage = std::make_shared<HistoryPassage>(conversation);
    passage->check();
    for (const auto& other : conversation->history.openPassages()) {
        if (std::ranges::find(other->rows(), id, &ChatMessage::messageId) != other->rows().end()) {
            passage->setHistory(other->history());
            co_return passage;
        }
    }
    conversation->history.passages.push_back(passage);
    auto message = conversation->history.original(id);
    if (!message)
        message = co_await conversation->session.read<ChatMessage>(
            APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
    passage->check();
    const auto sequence = (*message)->sequenceId;
    if ((*message)->messageId != id || (*message)->conversationId != conversation->id() ||
        !(*message)->visible() || sequence > std::numeric_limits<qint64>::max() - newerContext - 2 ||
        sequence <= conversation->history.loaded().cleared)
        throw unavailable();
    co_await passage->loadRange(sequence, sequence + newerContext);
    if (!passage->history().message(id))
        throw unavailable();
    co_return passage;
}

HistoryPassage::Opening HistoryPassage::firstUnread(Conversation* conversation, qint64 lastRead) {
    const auto passage = std::make_shared<HistoryPassage>(conversation);
    conversation->history.passages.push_back(passage);
    passage->check();
    co_return co_await passage->findUnread(lastRead) ? passage : nullptr;
}

Task<bool> HistoryPassage::findUnread(qint64 lastRead) {
    if (conversation->history.loaded().messages.empty())
        co_return false;
    const auto live = conversation->history.loaded().messages.front()->sequenceId;
    const auto read = std::max(lastRead, conversation->history.loaded().cleared);
    if (read >= live - 1)
        co_return false;
    const auto isFound = [this] {
        return history().unreadStart(conversation->chat.value(), conversation->accountID()).has_value();
    };
    auto seen = read + std::min<qint64>(live - read - 1, sinceSize);
    co_await loadRange(read + 1, seen);
    if (isFound())
        co_return true;

    while (seen < live - 1) {
        const auto messages = co_await messagesSince(seen);
        if (messages.empty())
            co_return false;
        const auto unread = std::ranges::find_if(messages, [this](const SharedMessage& message) {
            return countsAsUnread(*message, conversation->accountID());
        });
        if (unread == messages.end()) {
            seen = messages.back()->sequenceId;
            continue;
        }
        const auto sequence = (*unread)->sequenceId;
        if (sequence >= live)
            co_return false;
        setHistory({});
        const auto end = sequence + std::min(live - sequence - 1, newerContext);
        co_await loadRange(sequence, end);
        co_return isFound();
    }
    co_return false;
}

HistoryPassage::Opening HistoryPassage::older(Conversation* conversation, QString cursor) {
    const auto passage = std::make_shared<HistoryPassage>(conversation);
    passage->check();
    conversation->history.passages.push_back(passage);
    co_await passage->fetch([&]() -> Task<HistoryPage> {
        auto page = co_await passage->pageBefore(cursor);
        const auto next = numberOf(page.cursor);
        if (page.hasMore && (!next || *next <= 0 || *next >= numberOf(cursor).value_or(0)))
            throw invalidResponse();
        co_return page;
    });
    co_return passage;
}

/// Throws `Interrupted` if the chat's history has been reset since the passage was opened.
void HistoryPassage::check() const {
    checkCancelled();
    if (!conversation->session.token() || conversation->accessDenied || revision != conversation->revision)
        throw Interrupted();
}

/// Loads the messages between two sequence ids, and some older ones.
Task<> HistoryPassage::loadRange(qint64 oldest, qint64 newest) {
    co_await fetch([&] { return pageBefore(QString::number(newest + 1)); });
    // A page with very long messages is shorter than others.
    while (numberOf(history().cursor).value_or(0) > oldest)
        co_await extendOlder();
}

Task<HistoryPage> HistoryPassage::pageBefore(QString cursor) const {
    co_return co_await ConversationRequests::loadWithinSizeLimit(
        passageSize, [&](int limit) { return conversation->historySync.browseHistory(cursor, limit); });
}

Task<std::vector<SharedMessage>> HistoryPassage::messagesSince(qint64 sequence) const {
    auto messages = co_await ConversationRequests::loadWithinSizeLimit(sinceSize, [&](int limit) {
        return conversation->session.read<std::vector<SharedMessage>>(APIRequest(
            "/conversations/" + pathSegment(conversation->id()) + "/messages/since", HTTPMethod::get,
            {{{"after_seq", QString::number(sequence)}, {"limit", QString::number(limit)}}}));
    });
    check();
    std::erase_if(messages, [&](const SharedMessage& message) {
        return message->conversationId != conversation->id() || message->sequenceId <= sequence;
    });
    co_return messages;
}

Task<> HistoryPassage::fetch(Fetch request) {
    const auto done = qScopeGuard([this] { changed.reset(); });
    for (int attempt = 0; attempt < 2; ++attempt) {
        changed.emplace();
        const auto page = co_await request();
        check();
        if (std::ranges::none_of(page.messages, [this](const SharedMessage& message) {
                return changed->contains(message->messageId);
            })) {
            apply(page);
            co_return;
        }
    }
    throw invalidResponse();
}

void HistoryPassage::apply(const HistoryPage& page) {
    const auto& live = conversation->history.loaded();
    if (live.changedMembership(page.historyMembershipId) ||
        history().changedMembership(page.historyMembershipId) ||
        page.historyClearedSeq.value_or(0) > live.cleared)
        throw unavailable();
    auto merged = history();
    merged.apply(page, conversation->id(), true);
    if (merged.cleared < live.cleared)
        merged.apply(merged.clearPage(live.cleared), conversation->id(), true);
    setHistory(std::move(merged));
}

Task<bool> HistoryPassage::extend(Direction direction) {
    if (loading)
        co_return false;
    loading = true;
    error = QString();
    const auto done = qScopeGuard([this] { loading = false; });
    try {
        check();
        if (direction == Direction::older) {
            co_await extendOlder();
            co_return false;
        }
        co_await extendNewer();
        co_return reachesLiveHistory();
    } catch (const std::exception& failure) {
        failed = direction;
        error = isOutage(failure) ? tr("Offline") : describe(failure);
    }
    co_return false;
}

Task<> HistoryPassage::extendOlder() {
    const auto cursor = history().cursor;
    if (!cursor)
        co_return;
    co_await fetch([&]() -> Task<HistoryPage> {
        auto page = co_await pageBefore(*cursor);
        if (page.cursor == cursor)
            throw invalidResponse();
        co_return page;
    });
}

Task<> HistoryPassage::extendNewer() {
    if (history().messages.empty())
        throw unavailable();
    const auto newestRow = [this] { return rows().empty() ? QString() : rows().back()->messageId; };
    const auto shown = newestRow();
    auto seen = history().messages.back()->sequenceId;
    // Whole pages may consist of hidden messages, such as the steps of an agent.
    while (!reachesLiveHistory() && newestRow() == shown) {
        co_await fetch([&]() -> Task<HistoryPage> {
            auto messages = co_await messagesSince(seen);
            if (messages.empty())
                throw unavailable();
            seen = messages.back()->sequenceId;
            // In the form of an older page, with an unchanged cursor.
            co_return HistoryPage{.messages = std::move(messages),
                                  .hasMore = history().cursor.has_value(),
                                  .cursor = history().cursor,
                                  .historyClearedSeq = history().cleared,
                                  .historyMembershipId = history().membership};
        });
    }
}

bool HistoryPassage::reachesLiveHistory() const {
    const auto& live = conversation->history.loaded().messages;
    return !live.empty() && !history().messages.empty() &&
           history().messages.back()->sequenceId >= live.front()->sequenceId - 1;
}

void HistoryPassage::join() const {
    const auto& live = conversation->history.loaded();
    if (!reachesLiveHistory() || revision != conversation->revision ||
        live.changedMembership(history().membership))
        return;
    HistoryPage page{.hasMore = history().cursor.has_value(),
                     .cursor = history().cursor,
                     .historyClearedSeq = history().cleared,
                     .historyMembershipId = history().membership};
    const auto oldest = live.messages.front()->sequenceId;
    for (const auto& message : history().messages)
        if (message->sequenceId < oldest)
            page.messages.push_back(message);
    if (!page.messages.empty())
        conversation->historySync.merge(page, true, Clock::date());
}

void HistoryPassage::noteChange(const QString& id) {
    if (changed)
        changed->insert(id);
}

void HistoryPassage::remove(const QString& id) {
    noteChange(id);
    if (!history().message(id))
        return;
    auto left = history();
    std::erase_if(left.messages, [&](const SharedMessage& message) { return message->messageId == id; });
    setHistory(std::move(left));
}

void HistoryPassage::replace(const ChatMessage& message) {
    noteChange(message.messageId);
    if (!history().message(message.messageId))
        return;
    auto fresh = history();
    *std::ranges::find(fresh.messages, message.messageId, &ChatMessage::messageId) = message;
    setHistory(std::move(fresh));
}

#include "moc_HistoryPassage.cpp"
