#include "InvitationCardModel.h"

#include "Clock.h"
#include "Dates.h"
#include "SleepUntil.h"

void InvitationCardModel::begin() {
    invitation.onChange(this, &InvitationCardModel::change);
    invitations().revision.onChange(this, &InvitationCardModel::load);
    change();
}

void InvitationCardModel::change() {
    failed = false;
    show(invitations().known(QUuid(invitation.value())));
    // A response about the card's previous invitation is no longer needed.
    request.cancel();
    load();
}

void InvitationCardModel::load() {
    if (!invitation.value().isEmpty())
        scope.start(reloads.now());
}

Task<> InvitationCardModel::reload() {
    const auto wanted = invitation.value();
    if (wanted.isEmpty())
        co_return;
    std::optional<ChatInvitation> record;
    request = SharedTask(invitations().load(QUuid(wanted)));
    try {
        record = co_await request.value();
    } catch (const Interrupted&) {
        co_return;
    } catch (const std::exception&) {
        // The reason wouldn't help the person.
    }
    if (invitation != wanted)
        co_return;
    failed = !record;
    show(std::move(record));
}

ChatInvitation::State InvitationCardModel::state() const {
    return shown ? shown->state(conversation->accountID(), Clock::date()) : ChatInvitation::State();
}

void InvitationCardModel::show(std::optional<ChatInvitation> record) {
    expiring.reset();
    shown = std::move(record);
    loaded = shown.has_value();
    if (!shown)
        return;
    const auto [meaning, offered] = state();
    const auto count = shown->group.memberCount;
    title = shown->groupName();
    sent = shown->inviter.id == conversation->accountID();
    detail = meaning + " · " + (count == 1 ? tr("1 member") : tr("%1 members").arg(count));
    QStringList labels;
    for (const auto action : offered)
        labels += shown->label(action);
    actions = labels;
    if (const auto end = dateFromIso(shown->expiresAt); end && !labels.isEmpty())
        expiring = scope.start(expire(*end));
}

Task<> InvitationCardModel::expire(QDateTime end) {
    co_await sleepUntil(end);
    show(std::optional(shown));
}

void InvitationCardModel::answer(int action) {
    const auto offered = state().actions;
    if (busy || !shown)
        return;
    // The invitation may have changed since the buttons were shown.
    if (action >= int(offered.size()) || actions.value().value(action) != shown->label(offered[action]))
        return load();
    busy = true;
    scope.start(respond(*shown, offered[action]));
}

Task<> InvitationCardModel::respond(ChatInvitation record, Action action) {
    bool refused = false;
    try {
        co_await invitations().answer(record, action);
    } catch (const std::exception&) {
        refused = true;
    }
    // Reload the invitation before enabling the buttons again, because the answer may have changed them.
    if (QUuid(invitation.value()) == record.id) {
        co_await reloads.now();
        failed = failed || refused;
    }
    busy = false;
}

#include "moc_InvitationCardModel.cpp"
