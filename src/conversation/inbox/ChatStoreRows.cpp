#include "APIRequest.h"
#include "ChatStore.h"
#include "Defaults.h"
#include "DirectConversation.h"
#include "NetworkError.h"

#include <algorithm>

// What the user does with a row of the inbox, and how rows come and go.

namespace {

APIRequest settings(const Chat& chat, const QJsonObject& change) {
    return APIRequest("/conversations/" + pathSegment(chat.conversationId) + "/settings", HTTPMethod::patch)
        .json(change);
}

} // namespace

void ChatStore::openInboxRow(const Chat& chat) {
    select(chat);
    if (selection)
        selection->showFailedSend = selection->failedSend() != nullptr;
}

void ChatStore::drop(const Chat& chat, const QList<QUrl>& files) {
    if (!session.token() || showingContacts || files.isEmpty() ||
        !std::ranges::all_of(files, &QUrl::isLocalFile))
        return;
    const auto now = row(chat.conversationId).value_or(chat);
    if (!now.visible() || now.historyMembershipId != chat.historyMembershipId)
        return;
    if (const auto open = retainedRoom(chat.conversationId); open && open->postingRestriction())
        return;
    select(now);
    selection->fileImports.add(files);
}

void ChatStore::hideChat(const Chat& chat) {
    if (!session.token() || !chat.visible())
        return;
    // The user has not seen a message that came meanwhile.
    if (const auto now = row(chat.conversationId); now && now->lastMessageId != chat.lastMessageId)
        return;
    hidden.hide(chat);
    if (selection && selection->id() == chat.conversationId)
        select(std::nullopt);
}

Task<> ChatStore::mute(Chat chat) {
    co_await own(changeMute(std::move(chat)));
}

Task<> ChatStore::changeMute(Chat chat) {
    const bool muted = !chat.muteNotifications.value_or(false);
    const auto member =
        co_await session.read<ChatDetails::Member>(settings(chat, {{"mute_notifications", muted}}));
    if (member.userId != session.account.id || member.muteNotifications != muted)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    confirmMute(muted, chat.conversationId);
}

Task<> ChatStore::pin(Chat chat) {
    co_await own(changePin(std::move(chat)));
}

Task<> ChatStore::changePin(Chat chat) {
    try {
        co_await session.perform(settings(chat, {{"pinned", !chat.pinned}}));
    } catch (const std::exception& failure) {
        error = describe(failure);
        co_return;
    }
    co_await load({});
}

Task<Chat> ChatStore::directChat(Person person) {
    // The user is a member of every chat.
    const bool isOther = person.id != session.account.id;
    const auto known = std::ranges::find_if(chats.value(), [&](const Chat& row) {
        return isOther && row.type == u"direct" && row.memberIds && row.memberIds->contains(person.id);
    });
    if (known != chats.value().end())
        co_return *known;
    const auto opened = co_await session.read<DirectConversation>(
        APIRequest("/conversations/direct", HTTPMethod::post).json({{"user_id", person.id}}));
    checkCancelled();
    const auto chat = row(opened.id).value_or(opened.chat(person));
    insertRow(chat);
    co_return chat;
}

Chat ChatStore::createdGroup(const QString& id, const QString& title) {
    if (!session.token())
        throw Cancelled();
    const Chat chat = row(id).value_or(
        Chat{.conversationId = id, .type = "group", .title = title.isEmpty() ? tr("Group") : title});
    if (chat.type != u"group")
        throw NetworkError(NetworkError::Kind::invalidResponse);
    insertRow(chat);
    return chat;
}

Task<> ChatStore::exitGroup(std::shared_ptr<Conversation> chat, GroupExit exit) {
    const auto& details = chat->details.value();
    if (chat->chat.value().type != u"group" || !details || details->id != chat->id() || chat->accessDenied ||
        chat->accountID() != session.account.id || !session.token())
        throw NetworkError(NetworkError::Kind::unavailable);
    co_await own(leave(chat, exitRequest(exit, *details, session.account.id)));
}

Task<> ChatStore::leave(std::shared_ptr<Conversation> chat, Endpoint request) {
    co_await session.perform(std::move(request));
    const auto id = chat->id();
    reads.cancel(id);
    deliveryQueue.cancel(id);
    Q_EMIT settled(id);
    chat->denyAccess();
    searchRevision = searchRevision + 1;
    closeWindow(*chat);
    if (selection == chat)
        show(nullptr);
    release(*chat);
    rooms.erase(id);
    importing.erase(id);
    forgetRecent(id);
    auto rows = chats.value();
    std::erase_if(rows, [&](const Chat& row) { return row.conversationId == id; });
    setChats(std::move(rows));
    Q_EMIT cleared(id);
    co_await load({});
}

bool ChatStore::hasFailedSend(const QString& id) const {
    if (const auto chat = retainedRoom(id))
        return !chat->accessDenied && chat->failedSend();
    return Defaults::standard().data(Conversation::draftKey(session.account.id, id) + ".outbox").has_value();
}

std::vector<Chat> ChatStore::unsentCandidates() const {
    auto open = recentRooms;
    for (const auto& [id, chat] : windows.value())
        open.insert(open.begin(), chat);
    if (selection)
        open.insert(open.begin(), selection);
    std::vector<Chat> rows;
    for (const auto& chat : open)
        if (!chat->accessDenied && chat->chat.value().visible())
            rows.push_back(chat->chat);
    return rows;
}
