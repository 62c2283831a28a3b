#pragma once

#include "ChatPart.h"

/// Fetches the messages that others in the chat quote.
class Quotes : public ChatPart {
public:
    explicit Quotes(Conversation& room);

    /// It never fails: the quote stays unavailable until a later try succeeds.
    Task<> fetch(QString id);

private:
    /// Tokens by message: only the latest request counts.
    std::map<QString, QUuid> requests;
};
