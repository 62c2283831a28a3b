#include "MessageReceipts.h"

#include "APIRequest.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "StoredHistory.h"

MessageReceipts::MessageReceipts(Conversation& room)
    : ChatPart(room) {
    connect(&room, &Conversation::historyReset, this, &MessageReceipts::reset);
}

const std::optional<Delivery>& MessageReceipts::current() const {
    return room.history.receipt.value();
}

std::optional<SharedMessage> MessageReceipts::latestOwn() const {
    return room.outbox.sends().empty() ? room.history.latestSent() : std::nullopt;
}

void MessageReceipts::reset() {
    ++request;
    needsRefresh = false;
    room.history.receipt = std::nullopt;
}

Task<> MessageReceipts::update() {
    if (const auto own = latestOwn()) {
        try {
            co_await readers((*own)->messageId);
        } catch (const std::exception&) {
        }
        co_return;
    }
    if (current() || needsRefresh)
        reset();
    // The message that is being sent has no receipt yet.
    if (!room.outbox.sends().empty())
        reloads.expect();
}

Task<Delivery> MessageReceipts::readers(QString messageID) {
    const auto isNewest = [this, messageID] {
        const auto own = latestOwn();
        return own && (*own)->messageId == messageID;
    };
    const bool tracking = isNewest();
    if (tracking) {
        ++request;
        needsRefresh = false;
    }
    const auto isCurrent = [this, tracking, sent = request] { return tracking && request == sent; };
    const auto repeatLater = [&] {
        if (!isCurrent() || !isNewest() || room.accessDenied || !room.session.token())
            return;
        needsRefresh = true;
        Q_EMIT room.interrupted();
    };
    try {
        const auto delivery = co_await room.session.read<Delivery>(
            APIRequest("/messages/" + pathSegment(messageID) + "/status", HTTPMethod::get));
        checkCancelled();
        if (delivery.messageId != messageID || !room.session.token() || room.accessDenied)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        if (isCurrent() && isNewest())
            accept(delivery);
        co_return current() && current()->messageId == messageID
            ? *current()
            : delivery.confirmed(room.accountID(), std::nullopt);
    } catch (const Cancelled&) {
        repeatLater();
        throw;
    } catch (const std::exception& error) {
        if (isOutage(error))
            repeatLater();
        throw;
    }
}

void MessageReceipts::accept(const Delivery& delivery) {
    const auto& shown = current();
    const auto next = delivery.confirmed(room.accountID(), shown);
    // In a direct chat, the time at which the message was read doesn't change any more.
    const bool isFinal =
        room.isDirect() && shown && shown->messageId == delivery.messageId && shown->readTime();
    if (shown == next || isFinal)
        return;
    room.history.receipt = next;
    room.get<StoredHistory>().save();
}
