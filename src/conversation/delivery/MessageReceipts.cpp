#include "MessageReceipts.h"

#include <algorithm>

void MessageReceipts::reset(const std::optional<Delivery>& delivery) {
    ++revision;
    needsRefresh = false;
    current = delivery;
}

bool MessageReceipts::accept(const Delivery& delivery, const QString& account, bool direct) {
    const auto& shown = current.value();
    const auto next = delivery.confirmed(account, shown);
    if (shown == next)
        return false;
    // The time at which one person read a message doesn't change any more.
    if (direct && shown && shown->messageId == delivery.messageId && shown->readTime())
        return false;
    current = next;
    return true;
}
