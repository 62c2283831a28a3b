#pragma once

#include "ChatStore.h"
#include "MessageFilters.h"

/// Where messages are searched for: in all chats of the inbox, or in one. Both stay as long as it does.
class SearchScope {
public:
    explicit SearchScope(ChatStore* store, Conversation* room = nullptr);

    ChatStore& store() const { return *chats; }
    /// None in the inbox.
    const std::shared_ptr<Conversation>& room() const { return chat; }
    const Session& session() const { return chats->session; }
    std::optional<QString> roomID() const;

    /// Whom messages can be from, by name. The one that is chosen stays among them.
    std::vector<MessageFilters::Sender> senders(const std::optional<MessageFilters::Sender>& including) const;

private:
    std::shared_ptr<const void> held;
    ChatStore* chats;
    std::shared_ptr<Conversation> chat;
};
