#include "APIRequest.h"
#include "Conversation.h"
#include "HistoryPage.h"
#include "Log.h"

#include <algorithm>

// Queued sends are compared with the history, so that none is sent twice.

namespace {

const Log outgoingLog("Outgoing");

} // namespace

bool Conversation::shows(const std::vector<SharedMessage>& messages, const Outgoing& send) const {
    return std::ranges::any_of(messages, [&](const SharedMessage& message) {
        const auto id = message->sendID();
        return id && send.isSentAs(*id) && message->isOwn(accountID()) &&
               message->conversationId == this->id();
    });
}

void Conversation::reconcileOutbox() {
    auto waiting = outbox();
    const auto arrived = std::ranges::stable_partition(
        waiting, [this](const Outgoing& send) { return !shows(history().messages, send); });
    if (arrived.empty())
        return;
    for (const auto& send : arrived)
        send.cleanUp();
    waiting.erase(arrived.begin(), arrived.end());
    setOutbox(std::move(waiting));
    // A copy: it may replace itself.
    if (const auto confirmed = onDeliveryConfirmed)
        confirmed();
}

QSet<QString> Conversation::interruptedIDs() const {
    QSet<QString> ids;
    for (const auto& send : outbox())
        if (!send.accepted && send.error && send.retryable && send.uploadCancelled != true)
            ids.insert(send.id());
    return ids;
}

Task<> Conversation::checkInterruptedSend(QString send) {
    const auto* const next = nextOutgoing();
    if (!next || next->id() != send || !std::ranges::all_of(next->draft.files, [](const Attachment& file) {
            return file.uploaded.has_value();
        }))
        co_return;
    try {
        const auto page = co_await fetchPage(std::nullopt);
        const auto* const queued = queuedSend(send);
        if (!session.token() || accessDenied || !queued || !shows(page.messages, *queued))
            co_return;
        acceptSend(send);
        outgoingLog.info("Send confirmed from history %1", send);
    } catch (const std::exception& error) {
        outgoingLog.error("Send check %1 failed, code %2", send, codeOf(error));
    }
}
