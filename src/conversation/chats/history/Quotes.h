#pragma once

#include "ChatPart.h"
#include "SharedPromise.h"

/// Loads quoted messages that aren't part of the loaded history.
class Quotes : public ChatPart {
public:
    explicit Quotes(Conversation& conversation);

    /// Never throws: the quote stays unavailable until a later attempt succeeds. After an outage, it is
    /// loaded automatically.
    Task<> fetch(QString id);

private:
    using Request = SharedTask<std::monostate>;

    Task<std::monostate> load(QString id);

    /// By the chat's revision and the message's id. Tasks that need the same message share a request, which
    /// is cancelled when none of them waits any more.
    std::map<std::pair<int, QString>, std::weak_ptr<const Request>> requests;
    /// Messages that couldn't be loaded because of an outage.
    QSet<QString> quotesToRetry;
};
