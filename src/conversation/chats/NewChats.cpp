#include "NewChats.h"

#include "APIRequest.h"
#include "DirectConversation.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "Person.h"

#include <algorithm>

Task<Chat> NewChats::directChat(Person person) {
    auto& inbox = session.get<Inbox>();
    // Every chat has the user as a member, so their own id would match any of them.
    const bool isOther = person.id != session.account.id;
    const auto known = std::ranges::find_if(inbox.chats.value(), [&](const Chat& row) {
        return isOther && row.type == u"direct" && row.memberIds && row.memberIds->contains(person.id);
    });
    if (known != inbox.chats.value().end())
        co_return *known;
    const auto opened = co_await session.read<DirectConversation>(
        APIRequest("/conversations/direct", HTTPMethod::post).json({{"user_id", person.id}}));
    checkCancelled();
    const auto chat = inbox.row(opened.id).value_or(opened.chat(person));
    inbox.insert(chat);
    co_return inbox.row(opened.id).value_or(chat);
}

Chat NewChats::createdGroup(const QString& id, const QString& title) {
    if (!session.token())
        throw Interrupted();
    auto& inbox = session.get<Inbox>();
    const Chat chat = inbox.row(id).value_or(
        Chat{.conversationId = id, .type = "group", .title = title.isEmpty() ? tr("Group") : title});
    if (chat.type != u"group")
        throw NetworkError(NetworkError::Kind::invalidResponse);
    inbox.insert(chat);
    return inbox.row(id).value_or(chat);
}

#include "moc_NewChats.cpp"
