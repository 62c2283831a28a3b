#include "InvitationListModel.h"

#include "ChatDestination.h"
#include "Clock.h"
#include "DateText.h"
#include "Dates.h"
#include "SleepUntil.h"
#include "UserInput.h"

#include <algorithm>

InvitationListModel::InvitationListModel() {
    loading = true;
}

void InvitationListModel::begin() {
    invitations().revision.onChange(this, &InvitationListModel::load);
    load();
}

std::optional<QString> InvitationListModel::chat() const {
    return conversation.value() ? std::optional(conversation->id()) : std::nullopt;
}

void InvitationListModel::load() {
    scope.start(reloads.now());
}

Task<> InvitationListModel::reload() {
    loading = true;
    try {
        items = (co_await store->session.read<ChatInvitationPage>(ChatInvitation::list(chat()))).items;
        failure = QString();
    } catch (const std::exception& error) {
        items.clear();
        failure = describe(error);
    }
    show();
    loading = false;
}

/// Updates the rows, and removes invitations that have expired.
void InvitationListModel::show() {
    const auto now = Clock::date();
    expiring.reset();
    std::optional<QDateTime> end;
    std::vector<Row> shown;
    for (const auto& invitation : items) {
        const auto party = invitation.party(store->session.account.id, chat(), now);
        if (!party)
            continue;
        shown.push_back(rowOf(invitation, *party));
        const auto own = dateFromIso(invitation.expiresAt);
        end = end ? std::min(end, own) : own;
    }
    rows.set(std::move(shown));
    if (end)
        expiring = scope.start(expire(*end));
}

Task<> InvitationListModel::expire(QDateTime end) {
    co_await sleepUntil(end);
    show();
}

InvitationListModel::Row InvitationListModel::rowOf(const ChatInvitation& invitation,
                                                    const Person& party) const {
    Row row{.id = invitation.id.toString(),
            .name = party.name(),
            .picture = party.avatarUrl.value_or(QString()),
            .showsVynBadge = party.showsVynBadge()};
    for (const auto action : invitation.state(store->session.account.id, Clock::date()).actions)
        row.actions += invitation.label(action);
    if (chat()) {
        row.title = party.name();
        row.subtitle = party.username ? "@" + *party.username : QString();
        return row;
    }
    row.title = invitation.groupName();
    row.subtitle = party.name();
    if (!invitation.group.name || invitation.group.name->isEmpty()) {
        const auto count = invitation.group.memberCount;
        const auto created = invitation.createdAt ? dateFromIso(*invitation.createdAt) : std::nullopt;
        row.caption = count == 1 ? tr("1 member") : tr("%1 members").arg(count);
        if (created)
            row.caption += " · " + dateText(*created, "MMMdjmm");
    }
    return row;
}

void InvitationListModel::answer(const QString& id, int action) {
    const auto found = std::ranges::find(items, QUuid(id), &ChatInvitation::id);
    if (!responding.value().isEmpty() || loading || !store->session.token() || found == items.end())
        return;
    const auto now = Clock::date();
    const auto offered = found->state(store->session.account.id, now).actions;
    // The invitation has expired since it was shown.
    if (!found->party(store->session.account.id, chat(), now) || action >= int(offered.size()))
        return load();
    responding = id;
    confirmation = QString();
    scope.start(respond(*found, offered[action]));
}

Task<> InvitationListModel::respond(ChatInvitation invitation, Action action) {
    const UserAction userAction;
    QString problem;
    std::optional<QString> group;
    try {
        group = co_await invitations().answer(invitation, action);
    } catch (const std::exception& error) {
        problem = describe(error);
    }
    if (problem.isEmpty()) {
        std::erase_if(items, [&](const ChatInvitation& known) { return known.id == invitation.id; });
        show();
        if (action == Action::join)
            confirmation = group ? tr("Joined group") : tr("Request sent");
        if (group && userAction.isLatest() && co_await store->session.get<ChatDestination>().show(*group))
            Q_EMIT opened();
    } else {
        co_await reloads.now();
        failure = problem;
    }
    responding = QString();
}

#include "moc_InvitationListModel.cpp"
