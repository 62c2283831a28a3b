#include "Areas.h"
#include "Service.h"

#include <algorithm>

namespace service {

namespace {

struct GroupCreation {
    QString type;
    QString requestId;
    std::vector<QString> memberIds;
    std::optional<QString> name;
    std::optional<bool> nameIsCustom;
};
BOOST_DESCRIBE_STRUCT(GroupCreation, (), (type, requestId, memberIds, name, nameIsCustom))

struct Peer {
    QString userId;
};
BOOST_DESCRIBE_STRUCT(Peer, (), (userId))

struct MemberSettings {
    std::optional<bool> muteNotifications;
    std::optional<bool> pinned;
    std::optional<bool> sendReadReceipts;
};
BOOST_DESCRIBE_STRUCT(MemberSettings, (), (muteNotifications, pinned, sendReadReceipts))

struct ReadReport {
    QString messageId;
};
BOOST_DESCRIBE_STRUCT(ReadReport, (), (messageId))

struct Clearing {
    QString historyMembershipId;
    qint64 throughSequenceId;
};
BOOST_DESCRIBE_STRUCT(Clearing, (), (historyMembershipId, throughSequenceId))

const Chat& chatOf(const Service& service, const Call& call) {
    return service.chats.chat(call.segment("id"), call.caller.id);
}

/// The sort key of a row in the inbox: pinned chats come first, then the newest. The cursor of a page is the
/// key of its last row.
QString keyOf(const QJsonObject& row) {
    return (row["pinned"].toBool() ? "1" : "0") + row["last_message_at"].toString() + '|' +
           row["conversation_id"].toString();
}

QJsonValue inbox(const Service& service, const Call& call) {
    const int limit = call.number("limit", 50, 1, 100);
    const auto cursor = call.parameter("cursor");
    const auto& account = call.caller.id;
    std::vector<std::pair<QString, QJsonObject>> rows;
    for (const auto& [id, chat] : service.world.chats) {
        const auto* member = chat.member(account);
        const bool isWanted =
            member && (call.parameter("unread") != "true" || service.chats.unread(chat, *member)) &&
            (call.parameter("mentions") != "true" || service.chats.hasUnreadMention(chat, *member));
        // A chat without messages is only shown to the person who has opened it.
        if (!isWanted || (service.chats.history(id).empty() && chat.members.front().account != account))
            continue;
        auto row = service.chats.row(chat, account);
        if (auto key = keyOf(row); cursor.isEmpty() || key < cursor)
            rows.emplace_back(std::move(key), std::move(row));
    }
    const auto shown = std::min<size_t>(limit, rows.size());
    std::ranges::partial_sort(rows, rows.begin() + shown, std::greater(),
                              [](const auto& row) { return row.first; });
    QJsonArray items;
    for (size_t index = 0; index < shown; ++index)
        items.append(rows[index].second);
    QJsonObject page{{"items", items}, {"has_more", shown < rows.size()}};
    if (shown < rows.size())
        page["cursor"] = rows[shown - 1].first;
    return page;
}

QJsonValue details(const Service& service, const Call& call) {
    const auto& chat = chatOf(service, call);
    const auto& caller = *chat.member(call.caller.id);
    QJsonObject details{{"id", chat.id},
                        {"type", chat.type},
                        {"history_membership_id", caller.membership},
                        {"history_cleared_seq", caller.cleared},
                        {"latest_sequence_id", qint64(service.chats.history(chat.id).size())}};
    QJsonArray members;
    for (const auto& member : chat.members) {
        members.append(service.wire.member(member, call.caller.id));
        const auto& account = *service.world.accounts.find(member.account);
        if (!chat.isGroup() && account.assistant) {
            details["assistant_id"] = *account.assistant;
            details["is_assistant_own_conversation"] = account.owner == call.caller.id;
        }
    }
    details["members"] = members;
    if (chat.isGroup()) {
        auto metadata = chat.metadata;
        metadata["name"] = chat.title;
        details["metadata"] = metadata;
    }
    return details;
}

QJsonValue agents(const Service& service, const Call& call) {
    QJsonArray agents;
    for (const auto& member : chatOf(service, call).members)
        if (const auto& account = *service.world.accounts.find(member.account); account.assistant)
            agents.append(QJsonObject{{"assistant_id", *account.assistant},
                                      {"user_id", account.id},
                                      {"agent_user", service.wire.person(account)}});
    return agents;
}

QJsonValue createGroup(Service& service, const Call& call) {
    const auto group = call.body<GroupCreation>();
    if (group.type != "group")
        throw Problem{400, "invalid_type", "Only groups can be created here."};
    std::vector<QString> members{call.caller.id}, invited;
    QStringList names;
    for (const auto& id : group.memberIds) {
        const auto* account = service.world.accounts.find(id);
        if (!account || service.contacts.isBlocked(call.caller.id, id))
            throw Problem{400, "unknown_member", "Somebody you chose can’t be added.", {}};
        (service.groups.isAddedAtOnce(id, call.caller.id) ? members : invited).push_back(id);
        names.append(account->name.section(' ', 0, 0));
    }
    const auto& chat = service.chats.group(group.name.value_or(names.join(", ")), members, group.requestId);
    // The group already exists if the client has repeated the request.
    if (service.chats.history(chat.id).empty())
        service.chats.note(chat, call.caller.id, {"group_created", "created the group"});
    service.groups.admit(chat, invited, call.caller.id);
    return QJsonObject{{"id", chat.id}, {"type", chat.type}, {"invited_user_ids", toJson(invited)}};
}

QJsonValue openDirect(Service& service, const Call& call) {
    const auto peer = call.body<Peer>().userId;
    const auto* account = service.world.accounts.find(peer);
    if (!account || account == &call.caller || service.contacts.isBlocked(call.caller.id, peer))
        throw Refusal{404, "There is no such person."};
    QJsonObject answer{{"id", service.chats.direct(call.caller.id, peer).id}};
    if (account->assistant)
        answer["assistant_id"] = *account->assistant;
    return answer;
}

QJsonValue changeSettings(Service& service, const Call& call) {
    const auto settings = call.body<MemberSettings>();
    const auto& chat = chatOf(service, call);
    service.chats.changeMember(chat, call.caller.id, [&](Member& member) {
        member.muted = settings.muteNotifications.value_or(member.muted);
        member.pinned = settings.pinned.value_or(member.pinned);
        member.receipts = settings.sendReadReceipts.value_or(member.receipts);
    });
    return service.wire.member(*chat.member(call.caller.id), call.caller.id);
}

QJsonValue readThrough(Service& service, const Call& call) {
    const auto& chat = chatOf(service, call);
    const auto& message = service.chats.message(call.body<ReadReport>().messageId, call.caller.id);
    if (message.chat != chat.id)
        throw Refusal{400, "The message belongs to another chat."};
    service.chats.read(chat, call.caller.id, message.sequence);
    return QJsonObject();
}

QJsonValue open(Service& service, const Call& call) {
    // Without a body, the request doesn't mark anything as read.
    if (!call.request.body.isEmpty())
        return readThrough(service, call);
    chatOf(service, call);
    return QJsonObject();
}

QJsonValue readAll(Service& service, const Call& call) {
    for (const auto& [id, chat] : service.world.chats)
        if (chat.member(call.caller.id))
            service.chats.read(chat, call.caller.id, service.chats.history(id).size());
    return QJsonObject();
}

QJsonValue unreadCount(const Service& service, const Call& call) {
    int count = 0;
    for (const auto& [id, chat] : service.world.chats)
        if (const auto* member = chat.member(call.caller.id); member && !member->muted)
            count += service.chats.unread(chat, *member);
    return QJsonObject{{"unread_count", count}};
}

QJsonValue clearHistory(Service& service, const Call& call) {
    const auto clearing = call.body<Clearing>();
    const auto& chat = chatOf(service, call);
    const auto& member = *chat.member(call.caller.id);
    if (clearing.historyMembershipId != member.membership)
        throw Refusal{409, "You have left this chat and come back."};
    if (clearing.throughSequenceId < 0 ||
        clearing.throughSequenceId > qint64(service.chats.history(chat.id).size()))
        throw Refusal{400, "There is no such message."};
    service.chats.clear(chat, call.caller.id, clearing.throughSequenceId);
    return QJsonObject{{"conversation_id", chat.id},
                       {"history_membership_id", member.membership},
                       {"history_cleared_seq", member.cleared}};
}

const Chat& groupOf(const Service& service, const Call& call, bool asOwner) {
    const auto& chat = chatOf(service, call);
    if (!chat.isGroup() || (chat.metadata["owner_id"] == call.caller.id) != asOwner)
        throw Refusal{403, "You can’t do this here."};
    return chat;
}

QJsonValue leave(Service& service, const Call& call) {
    const auto& chat = groupOf(service, call, false);
    if (chat.metadata["ownership_transfer"]["new_owner_id"] == call.caller.id)
        service.world.chats.edit(chat.id).metadata.remove("ownership_transfer");
    service.chats.leave(chat, call.caller.id);
    return QJsonObject();
}

QJsonValue disband(Service& service, const Call& call) {
    service.chats.disband(groupOf(service, call, true));
    return QJsonObject();
}

} // namespace

void serveConversations(Service& service) {
    auto& api = service.api;
    api.route("GET", "/conversations/inbox", [&](const Call& call) { return inbox(service, call); });
    api.route("GET", "/conversations/{id}", [&](const Call& call) { return details(service, call); });
    api.route("GET", "/conversations/{id}/agents", [&](const Call& call) { return agents(service, call); });
    api.route("POST", "/conversations", [&](const Call& call) { return createGroup(service, call); });
    api.route("POST", "/conversations/direct", [&](const Call& call) { return openDirect(service, call); });
    api.route("PATCH", "/conversations/{id}/settings",
              [&](const Call& call) { return changeSettings(service, call); });
    api.route("POST", "/conversations/{id}/open", [&](const Call& call) { return open(service, call); });
    api.route("POST", "/user-conversations/{id}/read",
              [&](const Call& call) { return readThrough(service, call); });
    api.route("POST", "/user-conversations/read-all",
              [&](const Call& call) { return readAll(service, call); });
    api.route("GET", "/user-conversations/unread-count",
              [&](const Call& call) { return unreadCount(service, call); });
    api.route("POST", "/conversations/{id}/history/clear",
              [&](const Call& call) { return clearHistory(service, call); });
    api.route("POST", "/conversations/{id}/leave", [&](const Call& call) { return leave(service, call); });
    api.route("DELETE", "/conversations/{id}", [&](const Call& call) { return disband(service, call); });
}

} // namespace service
