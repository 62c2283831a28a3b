#include "GroupAvatars.h"

#include "APIRequest.h"
#include "ChatDetails.h"
#include "Clock.h"
#include "Inbox.h"
#include "RecentChats.h"

#include <algorithm>

namespace {

const QString recordName = QStringLiteral("group pictures");

GroupTile tileOf(const Account& account) {
    return {.id = account.id, .name = account.label(), .url = account.avatarUrl.value_or(QString())};
}

std::optional<GroupTile> tileOf(const QString& id, const ChatDetails& details, const Account& account) {
    const auto* const member = details.member(id);
    if (!member)
        return std::nullopt;
    if (id == account.id)
        return tileOf(account);
    if (!member->user || member->user->id != id)
        return std::nullopt;
    return GroupTile{
        .id = id, .name = member->user->name(), .url = member->user->avatarUrl.value_or(QString())};
}

} // namespace

GroupAvatars::GroupAvatars(Session session)
    : SessionPart(std::move(session)) {
    scope.start(restore());
}

Task<> GroupAvatars::restore() {
    if (const auto recent = RecentChats::of(session)) {
        for (auto& [id, tiles] : (co_await recent->read<Known>(recordName)).value_or(Known()))
            if (!confirmed.contains(id))
                groups[id] = std::move(tiles);
    }
    restored.resolve({});
}

/// Waits until all pending responses have arrived, to save only once.
void GroupAvatars::save() {
    if (!pending.empty() || std::exchange(isSaved, true))
        return;
    const auto recent = RecentChats::of(session);
    // Don't overwrite the stored data before it has been restored.
    if (!recent || !restored.isResolved())
        return;
    Known kept;
    for (const auto& chat : session.get<Inbox>().chats.value())
        if (const auto group = groups.find(chat.conversationId);
            group != groups.end() && !group->second.value().empty())
            kept.emplace(group->first, group->second.value());
    recent->save(std::move(kept), recordName);
}

GroupAvatars::Tiles GroupAvatars::tiles(const Chat& chat) {
    const auto ids = chat.avatarMemberIDs();
    if (ids.isEmpty())
        return {};
    auto known = groups[chat.conversationId].value();
    if (!std::ranges::equal(known, ids, {}, &GroupTile::id))
        return {};
    // The user may have changed their own picture.
    if (const auto own = std::ranges::find(known, session.account.id, &GroupTile::id); own != known.end())
        *own = tileOf(session.currentProfile());
    return known;
}

void GroupAvatars::update(const Chat& chat, const ChatDetails& details) {
    if (chat.type != u"group" || details.id != chat.conversationId || details.type != u"group" ||
        !details.members)
        return;
    if (const auto request = pending.extract(chat.conversationId))
        request.mapped().task.cancel();

    Tiles tiles;
    const auto ids = chat.avatarMemberIDs();
    for (const auto& id : ids)
        if (const auto tile = tileOf(id, details, session.currentProfile()))
            tiles.push_back(*tile);
    // Show all of them or none.
    if (tiles.size() != size_t(ids.size()))
        tiles.clear();
    confirmed.insert(chat.conversationId);
    if (auto& known = groups[chat.conversationId]; known.value() != tiles) {
        known = std::move(tiles);
        isSaved = false;
    }
    save();
}

void GroupAvatars::requestAvatar(const QObject* view, const std::optional<Chat>& chat) {
    if (!chat) {
        wanted.erase(view);
        return;
    }
    wanted.insert_or_assign(view, Wanted{*chat, Clock::now()});
    isRestless = true;
    if (!requestDelay.isRunning())
        requestDelay = scope.start(loadWhenCalm());
}

/// Waits until scrolling has stopped, so that nothing is loaded for chats that are only scrolled past. But in
/// a list that keeps changing, loads the groups that stay in view.
Task<> GroupAvatars::loadWhenCalm() {
    while (!wanted.empty()) {
        isRestless = false;
        co_await sleepFor(150ms);
        const auto latest = isRestless ? Clock::now() - 1s : Clock::now();
        for (const auto& [view, group] : std::map(wanted))
            if (group.since <= latest) {
                wanted.erase(view);
                load(group.chat);
            }
    }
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
        // Keep the current picture.
    }
    checkCancelled();
    pending.erase(chat.conversationId);
    if (details && session.token())
        update(chat, *details);
    else
        save();
}
