#pragma once

#include "ChatPart.h"
#include "HistoryPage.h"
#include "NewsRead.h"

/// Whether the user's newest message in the chat has arrived, and who has read it.
class MessageReceipts : public ChatPart {
public:
    explicit MessageReceipts(Conversation& room);

    const std::optional<Delivery>& current() const;
    /// The user's newest message, while no send is queued.
    std::optional<SharedMessage> latestOwn() const;
    /// Never fails: what was shown stays, and the store repeats what was cut off.
    Task<> updateReceipt() { return news.now(); }
    Task<Delivery> readers(QString messageID);

    NewsRead news{[this] { return update(); }};
    /// A request was cut off and must be repeated.
    bool needsRefresh = false;
    /// The last message that the service knows as read by the user.
    QString lastRead;

private:
    Task<> update();
    void reset();
    void accept(const Delivery& delivery);

    /// Only the reply to the latest request counts.
    int request = 0;
};
