#include "GroupAvatars.h"

#include "APIRequest.h"
#include "ChatDetails.h"
#include "Clock.h"
#include "Inbox.h"
#include "RecentChats.h"

#include <algorithm>

namespace {

const QString recordName = QStringLiteral("group pictures");

std::optional<GroupTile> tileOf(const QString& id, const ChatDetails& details, const Account& account) {
    const auto* const member = details.member(id);
    if (!member)
        return std::nullopt;
    if (id == account.id)
        return GroupTile{.id = id, .name = account.label(), .url = account.avatarUrl.value_or(QString())};
    if (!member->user || member->user->id != id)
        return std::nullopt;
    return GroupTile{
        .id = id, .name = member->user->name(), .url = member->user->avatarUrl.value_or(QString())};
}

} // namespace

GroupAvatars::GroupAvatars(MacSession session)
    : SessionPart(std::move(session)) {
    scope.start(restore());
}

Task<> GroupAvatars::restore() {
    if (const auto recent = RecentChats::of(session)) {
        auto known = (co_await recent->read<Groups>(recordName)).value_or(Groups());
        std::erase_if(known, [this](const auto& group) { return confirmed.contains(group.first); });
        known.merge(Groups(groups.value()));
        groups = std::move(known);
    }
    restored.give({});
}

void GroupAvatars::set(Groups changed) {
    if (changed == groups.value())
        return;
    groups = std::move(changed);
    const auto recent = RecentChats::of(session);
    // Before that the disk knows more.
    if (!recent || !restored.isGiven())
        return;
    Groups kept;
    for (const auto& chat : session.get<Inbox>().chats.value())
        if (const auto group = groups.value().find(chat.conversationId); group != groups.value().end())
            kept.insert(*group);
    recent->save(std::move(kept), recordName);
}

std::vector<GroupTile> GroupAvatars::tiles(const Chat& chat) const {
    const auto& known = groups.value();
    const auto found = known.find(chat.conversationId);
    if (found == known.end() ||
        !std::ranges::equal(found->second, chat.avatarMemberIDs(), {}, &GroupTile::id))
        return {};
    return found->second;
}

void GroupAvatars::update(const Chat& chat, const ChatDetails& details) {
    if (chat.type != u"group" || details.id != chat.conversationId || details.type != u"group" ||
        !details.members)
        return;
    if (const auto request = pending.extract(chat.conversationId))
        request.mapped().task.cancel();

    std::vector<GroupTile> tiles;
    const auto ids = chat.avatarMemberIDs();
    for (const auto& id : ids)
        if (const auto tile = tileOf(id, details, session.currentProfile()))
            tiles.push_back(*tile);
    auto changed = groups.value();
    // Some of the members would not stand for all.
    if (tiles.empty() || tiles.size() != size_t(ids.size()))
        changed.erase(chat.conversationId);
    else
        changed[chat.conversationId] = std::move(tiles);
    confirmed.insert(chat.conversationId);
    set(std::move(changed));
}

void GroupAvatars::want(const QObject* view, const std::optional<Chat>& chat) {
    if (!chat) {
        wanted.erase(view);
        return;
    }
    wanted.insert_or_assign(view, *chat);
    isRestless = true;
    if (!calm.isRunning())
        calm = scope.start(loadWhenCalm());
}

/// Chats that are only scrolled past need no pictures.
Task<> GroupAvatars::loadWhenCalm() {
    while (std::exchange(isRestless, false))
        co_await sleepFor(150ms);
    for (const auto& [view, chat] : std::exchange(wanted, {}))
        load(chat);
}

void GroupAvatars::load(const Chat& chat) {
    const auto ids = chat.avatarMemberIDs();
    const bool isKnown = confirmed.contains(chat.conversationId) && !tiles(chat).empty();
    if (!session.token() || ids.isEmpty() || isKnown)
        return;
    auto& request = pending[chat.conversationId];
    if (request.task.isRunning() && request.ids == ids)
        return;
    request.task.cancel();
    request = {.ids = ids, .task = scope.start(fetch(chat))};
}

Task<> GroupAvatars::fetch(Chat chat) {
    std::optional<ChatDetails> details;
    try {
        details = co_await session.read<ChatDetails>(
            APIRequest("/conversations/" + pathSegment(chat.conversationId), HTTPMethod::get));
    } catch (const std::exception&) {
        // The group keeps the picture that it has.
    }
    checkCancelled();
    pending.erase(chat.conversationId);
    if (details && session.token())
        update(chat, *details);
}
