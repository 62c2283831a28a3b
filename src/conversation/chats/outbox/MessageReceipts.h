#pragma once

#include "ChatPart.h"
#include "CoalescedReload.h"
#include "HistoryPage.h"

/// Whether the user's newest message in the chat has been delivered, and who has read it.
class MessageReceipts : public ChatPart {
public:
    explicit MessageReceipts(Conversation& conversation);

    const std::optional<Delivery>& current() const;
    /// The user's newest message; absent while messages are queued.
    std::optional<SharedMessage> latestOwn() const;
    /// Never throws: the receipt that is shown stays, and the chat store repeats the request after an outage.
    Task<> updateReceipt() { return reloads.now(); }
    Task<Delivery> readers(QString messageID);

    CoalescedReload reloads{[this] { return update(); }};
    /// A request has failed because of an outage, and has to be repeated.
    bool needsRefresh = false;
    /// The last message that was reported to the service as read.
    QString lastRead;

private:
    Task<> update();
    void reset();
    void accept(const Delivery& delivery);

    /// Incremented with each request, to ignore the responses to older ones.
    int request = 0;
};
