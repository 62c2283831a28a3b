#include "ChatReadQueue.h"

#include "APIRequest.h"
#include "Clock.h"
#include "Conversation.h"
#include "Http.h"
#include "LostReply.h"
#include "MessageReceipts.h"

#include <algorithm>

namespace {

bool deniesAccess(const ChatReadQueue::Report& report) {
    const auto conversation = report.conversation.lock();
    return conversation && conversation->accessDenied;
}

/// Allows the unread messages of the chat to be reported again.
void removePending(const ChatReadQueue::Report& report) {
    const auto conversation = report.conversation.lock();
    if (conversation && conversation->receipts.lastRead == report.message)
        conversation->receipts.lastRead = QString();
}

} // namespace

ChatReadQueue::ChatReadQueue(Session session)
    : SessionPart(std::move(session))
    , recovery(this->session.account.id) {}

bool ChatReadQueue::submit(Report report) {
    const Target target{report.chat, report.message};
    if (stopped || !session.token() || pending.contains(target))
        return false;
    const InterruptedReads::Marker marker(report.chat, report.message, report.row);
    // Save it before the first attempt, because the program may end before there is a response.
    recovery.remember(marker);
    const bool opening = report.opening;
    const auto read = std::make_shared<Read>(Read{.report = std::move(report),
                                                  .marker = marker,
                                                  .id = QUuid::createUuid().toString(QUuid::WithoutBraces)});
    pending[target] = read;
    scope.start(send(target, read, opening));
    return true;
}

bool ChatReadQueue::isWanted(const Target& target, const std::shared_ptr<Read>& read) const {
    const auto found = pending.find(target);
    return found != pending.end() && found->second == read && session.token();
}

Task<> ChatReadQueue::send(Target target, std::shared_ptr<Read> read, bool opening) {
    for (int failures = 0; isWanted(target, read);) {
        if (deniesAccess(read->report)) {
            drop(target);
            co_return;
        }
        const auto before = connection;
        ++read->attempts;
        const auto problem = co_await trySend(target, opening);
        if (!isWanted(target, read))
            co_return;
        if (problem)
            log.error("Read %1 attempt %2 failed, code %3", read->id, read->attempts, problem->code);
        else if (read->attempts > 1)
            log.info("Read %1 confirmed on attempt %2", read->id, read->attempts);
        if (!problem || !problem->isRetryable) {
            drop(target);
            if (!problem)
                confirmed.insert(target);
            co_await read->report.finish({.confirmed = !problem, .latestCount = read->latestCount});
            co_return;
        }
        opening = false;
        ++failures;
        if (connection != before)
            continue;
        if (problem->isUnconnected || failures >= 3) {
            read->waiting = true;
            Q_EMIT interrupted();
            co_return;
        }
        co_await sleepFor(failures == 1 ? 300ms : 900ms);
    }
}

Task<std::optional<ChatReadQueue::Problem>> ChatReadQueue::trySend(Target target, bool opening) const {
    const auto chat = pathSegment(target.chat);
    const auto path = opening ? "/conversations/" + chat + "/open" : "/user-conversations/" + chat + "/read";
    try {
        co_await session.perform(APIRequest(path, HTTPMethod::post).json({{"message_id", target.message}}));
    } catch (const std::exception& error) {
        const auto* const transport = dynamic_cast<const TransportFailure*>(&error);
        co_return Problem{.code = codeOf(error),
                          .isRetryable = isOutage(error),
                          .isUnconnected =
                              transport && transport->reason == TransportFailure::Reason::notConnected};
    }
    co_return std::nullopt;
}

void ChatReadQueue::drop(const Target& target) {
    pending.erase(target);
    recovery.forget(target.chat, target.message);
}

void ChatReadQueue::cancel(const QString& chat) {
    std::erase_if(pending, [&](const auto& entry) {
        if (entry.first.chat != chat)
            return false;
        removePending(entry.second->report);
        return true;
    });
    recovery.forget(chat);
}

void ChatReadQueue::end() {
    SessionPart::end();
    pending.clear();
    stopped = true;
}

Chat ChatReadQueue::applyingReads(Chat row) {
    const Target target{row.conversationId, row.lastMessageId.value_or(QString())};
    if (confirmed.contains(target))
        row.unreadCount = 0;
    const auto found = pending.find(target);
    if (found == pending.end() || deniesAccess(found->second->report) || !found->second->marker.matches(row))
        return row;
    found->second->latestCount = row.unreadCount;
    row.unreadCount = 0;
    return row;
}

bool ChatReadQueue::mayCountReadMessages(const Chat& row) const {
    return row.unreadCount > 0 && std::ranges::any_of(confirmed, [&](const Target& target) {
               return target.chat == row.conversationId && target.message != row.lastMessageId;
           });
}

void ChatReadQueue::resume(const QList<Chat>& rows, bool complete, bool filtered,
                           const std::function<void(const Chat& row, const QString& message)>& restore) {
    if (stopped || !session.token())
        return;
    if (!filtered)
        ++connection;
    resumeInterrupted(rows, complete, restore);
    for (const auto& [target, read] : pending) {
        if (!read->waiting ||
            (filtered && std::ranges::find(rows, target.chat, &Chat::conversationId) == rows.end()))
            continue;
        read->waiting = false;
        scope.start(send(target, read, false));
    }
}

Task<> ChatReadQueue::retry() {
    ++connection;
    for (const auto& [target, read] : std::map(pending)) {
        if (!isWanted(target, read) || !std::exchange(read->waiting, false))
            continue;
        co_await send(target, read, false);
        if (read->waiting)
            co_return;
    }
}

bool ChatReadQueue::needsRecovery() const {
    return std::ranges::any_of(pending, [](const auto& entry) { return entry.second->waiting; });
}

void ChatReadQueue::resumeInterrupted(
    const QList<Chat>& rows, bool complete,
    const std::function<void(const Chat& row, const QString& message)>& restore) {
    for (const auto& marker : std::vector(recovery.saved())) {
        const Target target{marker.chat, marker.message};
        const auto read = pending.find(target);
        const bool isPending = read != pending.end();
        // A running request reports its outcome itself.
        if (isPending && !read->second->waiting)
            continue;
        const auto row = std::ranges::find(rows, marker.chat, &Chat::conversationId);
        if (row == rows.end() ? complete : !marker.matches(*row)) {
            if (isPending)
                removePending(read->second->report);
            drop(target);
        } else if (isPending || row == rows.end())
            continue;
        else if (row->unreadCount < 1)
            recovery.forget(marker.chat, marker.message);
        else
            restore(*row, marker.message);
    }
}

void ChatReadQueue::didClearAllCounts() {
    for (const auto& [target, read] : pending)
        read->latestCount = 0;
}

#include "moc_ChatReadQueue.cpp"
