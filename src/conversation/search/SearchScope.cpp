#include "SearchScope.h"

#include "ChatHistory.h"
#include "Inbox.h"
#include "Membership.h"
#include "NameOrder.h"
#include "SearchText.h"

#include <QCoreApplication>
#include <algorithm>

namespace {

using Names = std::map<QString, QString>;

void collect(Names& names, const Conversation& conversation) {
    if (conversation.accessDenied)
        return;
    for (const auto& message : conversation.history.loadedRows())
        if (searchable(*message))
            names[message->author.user.id] = message->author.name();
    for (const auto& member : conversation.membership.members())
        if (member.user && member.user->id == member.userId)
            names[member.userId] = member.user->name();
}

} // namespace

SearchScope::SearchScope(ChatStore* store, Conversation* conversation)
    : held(store->weak_from_this().lock())
    , chats(store)
    , chat(conversation ? conversation->shared_from_this() : nullptr) {}

std::optional<QString> SearchScope::conversationID() const {
    return chat ? std::optional(chat->id()) : std::nullopt;
}

std::vector<MessageFilters::Sender>
SearchScope::senders(const std::optional<MessageFilters::Sender>& including) const {
    const auto& own = session().account.id;
    Names names;
    if (chat) {
        collect(names, *chat);
    } else {
        for (const auto& row : chats->inbox.chats.value()) {
            if (!row.visible())
                continue;
            if (const auto peer = row.directPeerID(own))
                names[*peer] = row.name();
            if (row.lastMessageSenderId && row.lastMessageSenderDisplayName)
                names[*row.lastMessageSenderId] = *row.lastMessageSenderDisplayName;
        }
        for (const auto& [id, conversation] : chats->openConversations())
            collect(names, *conversation);
    }
    if (including)
        names[including->id] = including->name;
    names[own] = QCoreApplication::translate("SearchScope", "Me");

    std::vector<MessageFilters::Sender> senders;
    for (const auto& [id, name] : names)
        senders.push_back({id, name});
    std::ranges::stable_sort(senders, nameOrder(), &MessageFilters::Sender::name);
    return senders;
}
