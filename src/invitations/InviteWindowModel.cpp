#include "InviteWindowModel.h"

#include "ChatChanges.h"
#include "Clipboard.h"
#include "Clock.h"
#include "DateText.h"
#include "Membership.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "QRCode.h"
#include "SleepUntil.h"

InviteWindowModel::InviteWindowModel() {
    title.setBinding(
        [this] { return conversation.value() ? conversation->chat.value().name() : tr("Invite Friends"); });
    replaceable.setBinding([this] {
        if (!conversation.value() || address.value().isEmpty())
            return false;
        const auto& details = conversation->membership.details.value();
        return details && details->managesGroup(conversation->accountID());
    });
}

void InviteWindowModel::load() {
    loadLink([this] { return conversation.value() ? ofGroup() : personal(); });
}

void InviteWindowModel::renew() {
    // A second click must not create a second invitation.
    if (!loading.running)
        loadLink([this] { return conversation.value() ? replaced() : newPersonal(); });
}

void InviteWindowModel::loadLink(std::function<Task<Link>()> find) {
    copied = false;
    saving.error = QString();
    show(std::nullopt);
    loading.restart([this, find = std::move(find)]() -> Task<> { show(co_await find()); });
}

Task<InviteWindowModel::Link> InviteWindowModel::personal() const {
    const auto& session = store->session;
    // Wait for an invitation that was requested before the window was closed and opened again.
    co_await session.get<PendingWork>().changesEnded();
    for (const auto& invitation :
         co_await session.read<std::vector<InviteLink::Personal>>(InviteLink::personal()))
        if (const auto link = invitation.link(session.account.id, Clock::date()))
            co_return link;
    co_return std::nullopt;
}

Task<InviteWindowModel::Link> InviteWindowModel::newPersonal() const {
    const auto invitation = co_await store->session.read<InviteLink::Personal>(InviteLink::newPersonal());
    const auto link = invitation.link(store->session.account.id, Clock::date());
    if (!link)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return link;
}

Task<InviteWindowModel::Link> InviteWindowModel::ofGroup() const {
    // Wait for a new link that was requested before the window was closed and opened again.
    co_await conversation->session.get<PendingWork>().changesEnded();
    const auto group =
        co_await conversation->session.read<InviteLink::Group>(InviteLink::ofGroup(conversation->id()));
    co_return group.link(conversation->id());
}

Task<InviteWindowModel::Link> InviteWindowModel::replaced() const {
    // This completes even if the window closes in the meantime.
    co_await conversation->get<ChatChanges>().finish(
        [chat = conversation.value()] { return chat->session.perform(InviteLink::renewed(chat->id())); });
    co_return co_await ofGroup();
}

void InviteWindowModel::show(const Link& link) {
    expiring.reset();
    address = link ? link->address : QString();
    code = link ? link->code : QString();
    explanation = link ? link->explanation : QString();
    expiry.setBinding([end = link ? link->expires : std::nullopt] {
        return end ? tr("Expires %1").arg(dateText(*end, "yMMMdjmm")) : QString();
    });
    expired = link && !link->isValidAt(Clock::date());
    if (link && link->expires && !expired)
        expiring = scope.start(expire(*link->expires));
}

Task<> InviteWindowModel::expire(QDateTime end) {
    co_await sleepUntil(end);
    expired = true;
}

void InviteWindowModel::copy() {
    Clipboard().copy(address);
    copied = true;
}

void InviteWindowModel::save() {
    saving.begin([this] { return saveQRCode(code, "Vyn OS Invitation.png"); });
}

#include "moc_InviteWindowModel.cpp"
