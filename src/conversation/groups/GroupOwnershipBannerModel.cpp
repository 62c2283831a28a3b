#include "GroupOwnershipBannerModel.h"

#include "ChatChanges.h"
#include "Membership.h"
#include "MessageActions.h"

#include <QPointer>

void GroupOwnershipBannerModel::begin() {
    text.setBinding([this] {
        const auto transfer = pending();
        return transfer ? describe(*transfer) : QString();
    });
    answers.setBinding([this] {
        using enum Transfer::Response;
        QStringList titles;
        if (const auto transfer = pending())
            for (const auto response : transfer->responses(conversation->accountID()))
                titles += response == accept    ? tr("Accept")
                          : response == decline ? tr("Decline")
                                                : tr("Cancel request");
        return titles;
    });
    busy.setBinding([this] { return conversation->get<ChatChanges>().updatingGroup.value(); });
    shown.setBinding([this] {
        const auto transfer = pending();
        return transfer ? transfer->id : QString();
    });
    shown.onChange(this, [this] { failure = QString(); });
}

std::optional<GroupOwnershipTransfer> GroupOwnershipBannerModel::pending() const {
    if (conversation->chat.value().type != u"group" || conversation->accessDenied)
        return std::nullopt;
    const auto& details = conversation->membership.details.value();
    return details && details->id == conversation->id() ? details->pendingTransfer(conversation->accountID())
                                                        : std::nullopt;
}

QString GroupOwnershipBannerModel::describe(const Transfer& transfer) const {
    if (transfer.newOwnerId == conversation->accountID())
        return tr("You’ve been invited to own this group.");
    const auto* const heir = conversation->membership.details.value()->member(transfer.newOwnerId);
    if (transfer.requestedBy == conversation->accountID() && heir && heir->user &&
        heir->user->id == heir->userId)
        return tr("Waiting for %1 to accept ownership.").arg(heir->user->name());
    return tr("Group ownership transfer pending.");
}

void GroupOwnershipBannerModel::answer(int index) {
    const auto transfer = pending();
    if (!transfer)
        return;
    const auto responses = transfer->responses(conversation->accountID());
    if (index >= 0 && index < int(responses.size()))
        scope.start(respond(*transfer, responses[size_t(index)]));
}

Task<> GroupOwnershipBannerModel::respond(Transfer transfer, Transfer::Response response) {
    failure = QString();
    const auto chat = conversation->shared_from_this();
    const auto action = GroupAction::respond(transfer, response);
    try {
        co_await chat->get<ChatChanges>().manage(action);
    } catch (const std::exception& error) {
        const auto& details = chat->membership.details.value();
        if (details && details->metadata && details->metadata->ownershipTransfer == transfer)
            failure = ::describe(error);
        else if (!chat->accessDenied && !details)
            chat->get<MessageActions>().error = ::describe(error);
        // The banner has disappeared as if the answer had worked, so show the error elsewhere.
        else if (!chat->accessDenied && !action.isIncludedIn(*details))
            chat->get<MessageActions>().error = tr("This offer is no longer open.");
    }
}

#include "moc_GroupOwnershipBannerModel.cpp"
