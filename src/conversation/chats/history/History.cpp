#include "History.h"

#include "CallSessions.h"
#include "Chat.h"
#include "ChatDecision.h"
#include "HistoryPage.h"

#include <algorithm>
#include <limits>

namespace {

constexpr size_t maxCached = 5000;

const auto bySequence = [](const SharedMessage& message) { return message->sequenceId; };

bool isTickle(const ChatMessage& message) {
    return message.content.contentType == u"tickle";
}
bool isActivity(const ChatMessage& message) {
    return message.content.contentType == u"activity";
}

/// Whether a message counts as unread. The user's own actions don't, such as the line about their call.
bool isNews(const ChatMessage& message, const QString& account) {
    return !message.isOwn(account) && !isTickle(message) && !isActivity(message);
}

/// Whether the line says that an agent's message is being held back.
bool isDeliveryProgress(const ChatMessage& message) {
    return isActivity(message) && message.content.eventType == u"agent_message_held";
}

bool isAnswered(const ChatMessage& message) {
    return message.content.decision && message.content.decision->result().has_value();
}

std::optional<qint64> sequenceOf(const std::optional<QString>& cursor) {
    bool isNumber = false;
    const auto number = cursor.value_or(QString()).toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

qint64 lowestSequence(const std::vector<SharedMessage>& messages) {
    return messages.empty() ? std::numeric_limits<qint64>::max()
                            : (*std::ranges::min_element(messages, {}, bySequence))->sequenceId;
}

} // namespace

SharedMessage keepingAnswer(const ChatMessage& held, SharedMessage fresh) {
    const auto& open = fresh->content.decision;
    if (!isAnswered(held) || !open || open->result() || open->statusOnly == true)
        return fresh;
    const auto& answered = *held.content.decision;
    if (answered.version != open->version || answered.kind != open->kind ||
        answered.creatorUserId != open->creatorUserId)
        return fresh;
    auto message = *fresh;
    message.content = held.content;
    return message;
}

const ChatMessage* History::message(const QString& id) const {
    const auto found =
        std::ranges::find(messages, id, [](const auto& message) { return message->messageId; });
    return found == messages.end() ? nullptr : &**found;
}

bool History::changedMembership(const std::optional<QString>& id) const {
    return membership && membership != id;
}

void History::apply(const HistoryPage& page, const QString& conversation, bool older) {
    if (changedMembership(page.historyMembershipId))
        *this = {};
    membership = page.historyMembershipId;
    cleared = std::max(cleared, page.historyClearedSeq.value_or(0));

    std::unordered_map<QString, SharedMessage> answered;
    for (const auto& message : messages)
        if (isAnswered(*message))
            answered.emplace(message->messageId, message);

    std::vector<SharedMessage> incoming;
    for (const auto& message : page.messages) {
        if (message->conversationId != conversation || message->sequenceId <= 0)
            continue;
        const auto held = answered.find(message->messageId);
        incoming.push_back(held == answered.end() ? message : keepingAnswer(*held->second, message));
    }

    const auto floor = lowestSequence(incoming);
    if (!older) {
        const auto newest = messages.empty() ? 0 : messages.back()->sequenceId;
        if (page.hasMore && newest >= floor - 1)
            std::erase_if(messages, [&](const auto& message) { return message->sequenceId >= floor; });
        else
            messages.clear();
    }
    if (older || messages.empty())
        cursor = page.hasMore ? page.cursor : std::nullopt;

    // The page's copy of a message replaces the loaded one. If the page contains several copies, the last one
    // counts.
    std::unordered_map<QString, size_t> places;
    auto merged = std::exchange(messages, {});
    for (size_t place = 0; place < merged.size(); ++place)
        places.emplace(merged[place]->messageId, place);
    for (auto& message : incoming) {
        const auto [place, isNew] = places.emplace(message->messageId, merged.size());
        if (isNew)
            merged.push_back(std::move(message));
        else
            merged[place->second] = std::move(message);
    }
    std::erase_if(callSources, [&](const auto& source) {
        return places.contains(source.first) || source.second->sequenceId <= cleared;
    });
    std::erase_if(merged,
                  [&](const auto& message) { return !message->visible() || message->sequenceId <= cleared; });
    std::ranges::stable_sort(merged, {}, bySequence);
    messages = std::move(merged);
}

std::vector<SharedMessage> History::transcript() const {
    const auto sessions = callSessions();
    const auto isQuiet = [](const SharedMessage& message) {
        return isDeliveryProgress(*message) || message->approvalNotice();
    };
    if (sessions.empty() && std::ranges::none_of(messages, isQuiet))
        return messages;

    std::set<QString> answeredApprovals;
    std::set<QString> shownSessions;
    std::set<QString> spokenSessions;
    for (const auto& message : messages) {
        if (isAnswered(*message) && message->content.decision->approval())
            answeredApprovals.insert(message->messageId);
        const auto& data = message->content.data;
        if (message->content.eventType == u"people_call_ended" && data && data->sessionId)
            shownSessions.insert(*data->sessionId);
        if (const auto session = spokenSession(*message))
            spokenSessions.insert(*session);
    }

    std::vector<SharedMessage> shown;
    for (const auto& message : messages) {
        if (const auto session = sessions.find(message->messageId); session != sessions.end()) {
            // A voice session is shown as a single row.
            const bool isSpoken = spokenSession(*message).has_value();
            if ((!isSpoken && spokenSessions.contains(session->second)) ||
                !shownSessions.insert(session->second).second)
                continue;
            if (isSpoken) {
                shown.push_back(message);
                continue;
            }
            auto row = *message;
            row.content = {.contentType = "voice_transcript", .sessionId = session->second};
            shown.push_back(std::move(row));
        } else if (message->approvalNotice()) {
            const auto card = message->content.askMessageId.value_or(message->parentId.value_or(QString()));
            if (message->content.receipt() && !answeredApprovals.contains(card))
                shown.push_back(message);
        } else if (!isDeliveryProgress(*message)) {
            shown.push_back(message);
        }
    }
    return shown;
}

HistoryPage History::clearPage(qint64 through) const {
    const auto next = sequenceOf(cursor);
    const bool hasMore = next && *next >= through + 2;
    return {.hasMore = hasMore,
            .cursor = hasMore ? cursor : std::nullopt,
            .historyClearedSeq = through,
            .historyMembershipId = membership};
}

std::optional<QString> History::continuation(const HistoryPage& page, bool recheck) const {
    if (changedMembership(page.historyMembershipId) || !page.hasMore || messages.empty() ||
        page.messages.empty())
        return std::nullopt;
    const auto lowest = lowestSequence(page.messages);
    const auto pageCleared = page.historyClearedSeq.value_or(0);
    const auto oldest = messages.front()->sequenceId;
    const auto newest = messages.back()->sequenceId;
    if (recheck && oldest < lowest && oldest > pageCleared)
        return page.cursor;
    if (lowest >= 1 && newest < lowest - 1 && newest > pageCleared)
        return page.cursor;
    return std::nullopt;
}

HistoryPage History::recent() const {
    HistoryPage page{.hasMore = cursor.has_value(),
                     .cursor = cursor,
                     .historyClearedSeq = cleared,
                     .historyMembershipId = membership};
    if (messages.size() <= maxCached) {
        page.messages = messages;
        return page;
    }
    page.messages.assign(messages.end() - maxCached, messages.end());
    page.hasMore = true;
    page.cursor = QString::number(page.messages.front()->sequenceId);
    return page;
}

bool History::needsEarlierPage(const Chat& chat, const std::optional<QString>& anchor) const {
    if (!cursor)
        return false;
    if (anchor)
        return !message(*anchor);
    return chat.unreadCount >= 1 && chat.unreadAfterSeq && !messages.empty() &&
           std::max(*chat.unreadAfterSeq, cleared) < messages.front()->sequenceId - 1;
}

std::optional<QString> History::unreadMarker(const std::optional<QString>& keeping, const QString& after,
                                             const QString& account) const {
    const auto shown = transcript();
    const auto hasID = [](const QString& id) {
        return [&id](const SharedMessage& message) { return message->messageId == id; };
    };
    if (keeping && std::ranges::any_of(shown, hasID(*keeping)))
        return keeping;
    const auto seen = std::find_if(shown.rbegin(), shown.rend(), hasID(after));
    if (seen == shown.rend())
        return std::nullopt;
    const auto first = std::find_if(seen.base(), shown.end(),
                                    [&](const SharedMessage& message) { return isNews(*message, account); });
    return first == shown.end() ? std::nullopt : std::optional((*first)->messageId);
}

std::optional<QString> History::unreadStart(const Chat& chat, const QString& account) const {
    if (chat.unreadCount <= 0)
        return std::nullopt;
    auto candidates = transcript();
    std::erase_if(candidates, [&](const SharedMessage& message) { return !isNews(*message, account); });
    if (candidates.empty())
        return std::nullopt;
    if (!chat.unreadAfterSeq) {
        const auto fromEnd = std::min<size_t>(chat.unreadCount, candidates.size());
        return candidates[candidates.size() - fromEnd]->messageId;
    }
    const auto first = std::ranges::find_if(
        candidates, [&](const SharedMessage& message) { return message->sequenceId > *chat.unreadAfterSeq; });
    return first == candidates.end() ? std::nullopt : std::optional((*first)->messageId);
}
