#pragma once

#include "ChatStore.h"
#include "MessageFilters.h"

/// Where messages are searched: in all chats of the inbox, or in one. Keeps the store and the chat alive.
class SearchScope {
public:
    explicit SearchScope(ChatStore* store, Conversation* conversation = nullptr);

    ChatStore& store() const { return *chats; }
    /// Null if all chats are searched.
    const std::shared_ptr<Conversation>& conversation() const { return chat; }
    const Session& session() const { return chats->session; }
    std::optional<QString> conversationID() const;

    /// The possible senders, sorted by name. Always contains `including`.
    std::vector<MessageFilters::Sender> senders(const std::optional<MessageFilters::Sender>& including) const;

private:
    std::shared_ptr<const void> held;
    ChatStore* chats;
    std::shared_ptr<Conversation> chat;
};
