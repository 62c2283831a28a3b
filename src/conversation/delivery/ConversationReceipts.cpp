#include "APIRequest.h"
#include "Conversation.h"
#include "NetworkError.h"

// The receipt that stands under the user's newest message.

Task<> Conversation::updateReceipt() {
    if (const auto own = latestOwn()) {
        try {
            co_await readers((*own)->messageId);
        } catch (const std::exception&) {
            // What was shown stays; a cut-off request is repeated by the store.
        }
    } else if (receipts.current.value() || receipts.needsRefresh) {
        receipts.reset(std::nullopt);
    }
}

Task<Delivery> Conversation::readers(QString messageID) {
    const auto isNewest = [this, messageID] {
        const auto own = latestOwn();
        return own && (*own)->messageId == messageID;
    };
    const bool tracking = isNewest();
    if (tracking) {
        ++receipts.revision;
        receipts.needsRefresh = false;
    }
    const auto revision = receipts.revision;
    const auto isCurrent = [&] { return tracking && receipts.revision == revision; };
    const auto repeatLater = [&] {
        if (!isCurrent() || !isNewest() || accessDenied || !session.token())
            return;
        receipts.needsRefresh = true;
        if (historySync.refreshInterrupted)
            historySync.refreshInterrupted();
    };
    try {
        const auto delivery = co_await session.read<Delivery>(
            APIRequest("/messages/" + pathSegment(messageID) + "/status", HTTPMethod::get));
        checkCancelled();
        if (delivery.messageId != messageID || !session.token() || accessDenied)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        if (isCurrent())
            acceptReceipt(delivery);
        const auto& shown = receipts.current.value();
        co_return shown && shown->messageId == messageID ? *shown
                                                         : delivery.confirmed(accountID(), std::nullopt);
    } catch (const Cancelled&) {
        repeatLater();
        throw;
    } catch (const std::exception& error) {
        if (retryableDelivery(error))
            repeatLater();
        throw;
    }
}

void Conversation::acceptReceipt(const Delivery& delivery) {
    const auto own = latestOwn();
    if (own && (*own)->messageId == delivery.messageId && receipts.accept(delivery, accountID(), isDirect()))
        saveRecent();
}
