#include "MessageReceipts.h"

#include "APIRequest.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "StoredHistory.h"

MessageReceipts::MessageReceipts(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation, &Conversation::historyReset, this, &MessageReceipts::reset);
}

const std::optional<Delivery>& MessageReceipts::current() const {
    return conversation.history.receipt.value();
}

std::optional<SharedMessage> MessageReceipts::latestOwn() const {
    return conversation.outbox.sends().empty() ? conversation.history.latestSent() : std::nullopt;
}

void MessageReceipts::reset() {
    ++request;
    needsRefresh = false;
    conversation.history.receipt = std::nullopt;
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
    if (!conversation.outbox.sends().empty())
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
        if (!isCurrent() || !isNewest() || conversation.accessDenied || !conversation.session.token())
            return;
        needsRefresh = true;
        Q_EMIT conversation.interrupted();
    };
    try {
        const auto delivery = co_await conversation.session.read<Delivery>(
            APIRequest("/messages/" + pathSegment(messageID) + "/status", HTTPMethod::get));
        checkCancelled();
        if (delivery.messageId != messageID || !conversation.session.token() || conversation.accessDenied)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        if (isCurrent() && isNewest())
            accept(delivery);
        co_return current() && current()->messageId == messageID
            ? *current()
            : delivery.confirmed(conversation.accountID(), std::nullopt);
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
    const auto next = delivery.confirmed(conversation.accountID(), shown);
    // In a direct chat, the time at which the message was read doesn't change any more.
    const bool isFinal =
        conversation.isDirect() && shown && shown->messageId == delivery.messageId && shown->readTime();
    if (shown == next || isFinal)
        return;
    conversation.history.receipt = next;
    conversation.get<StoredHistory>().save();
}
