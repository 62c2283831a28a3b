#include "Notices.h"

#include <algorithm>

namespace service {

namespace {

QString idOf(const QString& account, const QString& source, const QString& subject) {
    return account + ' ' + source + ' ' + subject;
}

} // namespace

void Notices::add(Notice notice) {
    notice.id = idOf(notice.account, notice.source, notice.subject);
    if (notice.created.isEmpty())
        notice.created = world.stamp();
    const auto& added = world.notices.add(std::move(notice));
    count(added.account);
    hub.sendEvent({added.account}, "notification.created",
                  {{"source", added.source}, {"source_id", added.subject}});
}

void Notices::report(const QString& account, const QString& actor, const QString& interaction,
                     const QString& subject) {
    const auto& name = world.accounts.find(actor)->name;
    add({.account = account,
         .source = "interaction",
         .subject = subject,
         .title = name,
         .actor = actor,
         .interaction = interaction});
}

void Notices::remove(const QString& account, const QString& subject) {
    const auto id = idOf(account, "interaction", subject);
    if (!world.notices.find(id))
        return;
    world.notices.remove(id);
    changed(account);
}

void Notices::markRead(const QString& account, const QString& source, const QString& subject) {
    const auto* notice = world.notices.find(idOf(account, source, subject));
    if (!notice || notice->read)
        return;
    world.notices.edit(notice->id).read = true;
    changed(account);
}

std::vector<const Notice*> Notices::of(const QString& account) const {
    std::vector<const Notice*> found;
    for (const auto& [id, notice] : world.notices)
        if (notice.account == account)
            found.push_back(&notice);
    std::ranges::sort(found, std::greater(), &Notice::created);
    return found;
}

NoticeState Notices::state(const QString& account) const {
    const auto* state = world.noticeStates.find(account);
    return state ? *state : NoticeState{.id = account};
}

NoticeState Notices::changed(const QString& account, const QString& action) {
    const auto next = count(account, action);
    hub.sendEvent({account}, "inbox.updated", {});
    return next;
}

NoticeState Notices::count(const QString& account, const QString& action) {
    auto next = state(account);
    ++next.version;
    if (!action.isEmpty())
        next.lastAction = action;
    return world.noticeStates.add(next);
}

} // namespace service
