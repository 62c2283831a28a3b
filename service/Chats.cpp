#include "Chats.h"

#include <algorithm>

namespace service {

namespace {

/// Whether the message counts as unread. Own messages, nudges, notices and transcripts of calls don't.
bool counts(const Message& message, const QString& account) {
    static const std::set<QString> quiet{"tickle", "activity", "voice_transcript"};
    return message.author != account && message.role != "tool" && message.role != "system" &&
           !message.deletions.contains(account) && !message.isRecalled() &&
           (isMissedCall(message) || !quiet.contains(message.type()));
}

Member newMember(const QString& account, const QString& role) {
    return {.account = account, .role = role, .membership = newId()};
}

} // namespace

QJsonObject textContent(const QString& text) {
    return {{"content_type", "text"}, {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", text}}}}};
}

QJsonObject mediaContent(const QString& type, const Media& media) {
    return {{"content_type", type}, {"parts", QJsonArray{mediaPart(type, media)}}};
}

QJsonObject mediaPart(const QString& type, const Media& media) {
    QJsonObject part{{"type", type}, {"media_id", media.id}};
    if (type == "file")
        part["filename"] = media.name;
    return part;
}

Chats::Chats(World& world, Hub& hub, const WireFormat& wire)
    : world(world)
    , hub(hub)
    , wire(wire) {
    for (const auto& [id, message] : world.messages)
        histories[message.chat].push_back(&message);
    for (auto& [chat, history] : histories)
        std::ranges::sort(history, {}, &Message::sequence);
}

const Chat& Chats::chat(const QString& id, const QString& account) const {
    const auto* chat = world.chats.find(id);
    if (!chat || !chat->member(account))
        throw Refusal{404, "There is no such chat."};
    return *chat;
}

const Message& Chats::message(const QString& id, const QString& account) const {
    const auto* message = world.messages.find(id);
    if (message && isVisible(*message, *chat(message->chat, account).member(account)))
        return *message;
    throw Refusal{404, "There is no such message."};
}

const Chat& Chats::chat(const Call& call) const {
    return chat(call.segment("id"), call.caller.id);
}

const Message& Chats::message(const Call& call) const {
    const auto& found = message(call.segment("message"), call.caller.id);
    if (found.chat != call.segment("id"))
        throw Refusal{404, "There is no such message."};
    return found;
}

const Chats::History& Chats::history(const QString& chat) const {
    static const History none;
    const auto found = histories.find(chat);
    return found == histories.end() ? none : found->second;
}

bool Chats::isVisible(const Message& message, const Member& member) const {
    return message.sequence > member.cleared && message.role != "tool" &&
           !message.deletions.contains(member.account);
}

const Message* Chats::last(const Chat& chat, const Member& member) const {
    const auto& messages = history(chat.id);
    for (qint64 sequence = messages.size(); sequence > member.cleared; --sequence)
        if (isVisible(*messages[sequence - 1], member))
            return messages[sequence - 1];
    return nullptr;
}

int Chats::unread(const Chat& chat, const Member& member) const {
    const auto& messages = history(chat.id);
    const auto first = std::min<qint64>(std::max(member.read(), member.cleared), messages.size());
    return std::count_if(messages.begin() + first, messages.end(),
                         [&](const auto* message) { return counts(*message, member.account); });
}

bool Chats::hasUnreadMention(const Chat& chat, const Member& member) const {
    const auto& messages = history(chat.id);
    const auto first = std::min<qint64>(std::max(member.read(), member.cleared), messages.size());
    return std::any_of(messages.begin() + first, messages.end(), [&](const auto* message) {
        return counts(*message, member.account) && std::ranges::count(message->mentions, member.account);
    });
}

QJsonObject Chats::row(const Chat& chat, const QString& account) const {
    const auto& member = *chat.member(account);
    const auto* message = last(chat, member);
    auto row = message ? wire.preview(chat, *message, account) : QJsonObject();
    if (!message && chat.created)
        row["last_message_at"] = *chat.created;
    row["conversation_id"] = chat.id;
    row["type"] = chat.type;
    row["title"] = chat.title;
    if (chat.picture)
        row["avatar_url"] = wire.mediaUrl(*chat.picture);
    row["latest_sequence_id"] = qint64(history(chat.id).size());
    row["history_membership_id"] = member.membership;
    row["history_cleared_seq"] = member.cleared;
    row["mute_notifications"] = member.muted;
    row["pinned"] = member.pinned;
    row["unread_count"] = unread(chat, member);
    if (row["unread_count"].toInt() > 0)
        row["unread_after_seq"] = std::max(member.read(), member.cleared);
    QJsonArray members;
    for (const auto& other : chat.members) {
        members.append(other.account);
        if (chat.isGroup() || other.account == account)
            continue;
        const auto& peer = *world.accounts.find(other.account);
        row["title"] = peer.name;
        row["avatar_url"] = wire.pictureUrl(peer);
        row["peer_kind"] = peer.isAgent() ? "agent" : "person";
        if (peer.assistant)
            row["assistant_id"] = *peer.assistant;
    }
    row["member_ids"] = members;
    return row;
}

const Chat* Chats::knownDirect(const QString& account, const QString& other) const {
    for (const auto& [id, chat] : world.chats)
        if (!chat.isGroup() && chat.member(account) && chat.member(other))
            return &chat;
    return nullptr;
}

const Chat& Chats::direct(const QString& account, const QString& other) {
    if (const auto* known = knownDirect(account, other))
        return *known;
    return world.chats.add({.id = newId(),
                            .members = {newMember(account, "member"), newMember(other, "member")},
                            .created = world.stamp()});
}

const Chat& Chats::group(const QString& title, const std::vector<QString>& members,
                         const std::optional<QString>& requestId) {
    for (const auto& [id, chat] : world.chats)
        if (requestId && chat.requestId == requestId && chat.member(members.front()))
            return chat;
    Chat chat{.id = newId(), .type = "group", .title = title, .requestId = requestId};
    for (const auto& account : members)
        if (!chat.member(account))
            chat.members.push_back(newMember(account, chat.members.empty() ? "owner" : "member"));
    chat.metadata = {{"owner_id", members.front()},
                     {"members_can_mention_all", false},
                     {"only_admins_can_add", false},
                     {"only_admins_can_send", false},
                     {"join_policy", "approval_required"}};
    const auto& added = world.chats.add(std::move(chat));
    hub.notifyChat(added, "inbox.updated", {});
    return added;
}

void Chats::leave(const Chat& chat, const QString& account) {
    note(chat, account, {"member_left", "left the group"});
    hub.notifyChat(chat, "member.removed", {{"user_id", account}});
    std::erase_if(world.chats.edit(chat.id).members,
                  [&](const Member& member) { return member.account == account; });
}

void Chats::disband(const Chat& chat) {
    hub.notifyChat(chat, "conversation.deleted", {});
    for (const auto* message : std::exchange(histories[chat.id], {}))
        world.messages.remove(QString(message->id));
    world.chats.remove(QString(chat.id));
}

void Chats::changeMember(const Chat& chat, const QString& account,
                         const std::function<void(Member&)>& change) {
    change(*world.chats.edit(chat.id).member(account));
    hub.sendEvent({account}, "inbox.updated", {{"conversation_id", chat.id}});
}

const Message& Chats::post(const Chat& chat, Draft draft) {
    auto& messages = histories[chat.id];
    if (draft.requestId)
        for (const auto* message : messages)
            if (message->requestId == draft.requestId && message->author == draft.author)
                return *message;
    const auto created = draft.created ? *draft.created : nextTime();
    const auto& message = world.messages.add({.id = newId(),
                                              .chat = chat.id,
                                              .sequence = qint64(messages.size()) + 1,
                                              .created = created,
                                              .author = draft.author,
                                              .role = draft.role,
                                              .content = draft.content,
                                              .requestId = draft.requestId,
                                              .parent = draft.parent,
                                              .mentions = draft.mentions,
                                              .metadata = draft.metadata});
    messages.push_back(&message);
    // Don't mark messages as read that have arrived while this one was being sent.
    if (auto& author = *world.chats.edit(chat.id).member(draft.author); unread(chat, author) == 0)
        author.readThrough(message.sequence, created);
    notifyMembers("message.created", message);
    if (onPosted)
        onPosted(chat, message);
    return message;
}

const Message& Chats::say(const Chat& chat, Draft draft) {
    const auto& message = post(chat, std::move(draft));
    world.chats.edit(chat.id).member(message.author)->readThrough(message.sequence, message.created);
    return message;
}

QString Chats::nextTime() {
    latest = std::max(world.now(), latest.addMSecs(1));
    return World::stamp(latest);
}

void Chats::change(const Message& message, const std::function<void(Message&)>& change) {
    change(world.messages.edit(message.id));
    notifyMembers("message.updated", message);
}

void Chats::react(const Message& message, const QString& account, const QString& emoji, bool add) {
    auto& reactions = world.messages.edit(message.id).reactions;
    std::erase(reactions[emoji], account);
    if (add)
        reactions[emoji].push_back(account);
    if (reactions[emoji].empty())
        reactions.erase(emoji);
    hub.notifyChat(*world.chats.find(message.chat), add ? "reaction.added" : "reaction.removed",
                   {{"message_id", message.id}, {"user_id", account}, {"emoji", emoji}});
}

void Chats::recall(const Message& message) {
    change(message, [](Message& recalled) {
        recalled.content = {{"content_type", "recalled"}};
        recalled.mentions.clear();
        recalled.reactions.clear();
        recalled.metadata = {};
        recalled.pinned = false;
    });
}

void Chats::remove(const Message& message, const QString& account) {
    world.messages.edit(message.id).deletions[account] = world.stamp();
    hub.sendEvent({account}, "message.deleted",
                  {{"conversation_id", message.chat}, {"message_id", message.id}});
}

void Chats::read(const Chat& chat, const QString& account, qint64 through) {
    const auto* member = chat.member(account);
    if (through <= member->read())
        return;
    world.chats.edit(chat.id).member(account)->readThrough(through, world.stamp());
    const QJsonObject payload{{"conversation_id", chat.id},
                              {"user_id", account},
                              {"message_id", history(chat.id)[through - 1]->id}};
    if (world.showsReading(*member))
        hub.notifyChat(chat, "message.read", payload);
    else
        hub.sendEvent({account}, "message.read", payload);
}

void Chats::clear(const Chat& chat, const QString& account, qint64 through) {
    auto& cleared = world.chats.edit(chat.id).member(account)->cleared;
    cleared = std::max(cleared, through);
    hub.sendEvent({account}, "conversation.updated",
                  {{"conversation_id", chat.id}, {"history_cleared_seq", cleared}});
}

void Chats::notifyMembers(const QString& event, const Message& message) const {
    for (const auto& member : world.chats.find(message.chat)->members)
        if (!hub.channels(member.account).empty())
            hub.sendEvent(
                {member.account}, event,
                {{"conversation_id", message.chat}, {"message", wire.message(message, member.account)}});
}

void Chats::note(const Chat& chat, const QString& account, const Event& event) {
    auto data = event.data;
    if (!data.contains("user_id"))
        data["user_id"] = account;
    // Store the name, because the person may have left the chat when the line is shown.
    data["display_name"] = world.accounts.find(data["user_id"].toString())->name;
    post(chat, {.author = account,
                .content = {{"content_type", "activity"},
                            {"event_type", event.type},
                            {"activity_text", world.accounts.find(account)->name + ' ' + event.text},
                            {"data", data}},
                .role = "system"});
}

} // namespace service
