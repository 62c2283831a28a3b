#pragma once

#include "Answer.h"
#include "ChatPart.h"

/// Fetches the messages that others in the chat quote.
class Quotes : public ChatPart {
public:
    explicit Quotes(Conversation& room);

    /// It never fails: the quote stays unavailable until a later try succeeds. After an outage that comes by
    /// itself.
    Task<> fetch(QString id);

private:
    using Request = SharedTask<std::monostate>;

    Task<std::monostate> load(QString id);

    /// By the chat's revision and the message. Each is there for all who wait for it, and only as long as
    /// somebody does.
    std::map<std::pair<int, QString>, std::weak_ptr<const Request>> requests;
    /// What an outage has kept away.
    QSet<QString> owed;
};
