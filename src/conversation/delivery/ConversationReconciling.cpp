#include "Conversation.h"

#include <algorithm>

// Queued sends that the history already shows have arrived.

bool Conversation::shows(const Outgoing& send) const {
    return std::ranges::any_of(history().messages, [&](const SharedMessage& message) {
        const auto id = message->sendID();
        return id && message->isOwn(accountID()) && send.isSentAs(*id);
    });
}

void Conversation::reconcileOutbox() {
    auto waiting = outbox();
    const auto arrived =
        std::ranges::stable_partition(waiting, [this](const Outgoing& send) { return !shows(send); });
    if (arrived.empty())
        return;
    for (const auto& send : arrived)
        send.cleanUp();
    waiting.erase(arrived.begin(), arrived.end());
    setOutbox(std::move(waiting));
    if (onDeliveryConfirmed)
        onDeliveryConfirmed();
}
