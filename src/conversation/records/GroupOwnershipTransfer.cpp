#include "ChatDetails.h"

// The rules for transferring the ownership of a group.

std::vector<GroupOwnershipTransfer::Response> GroupOwnershipTransfer::responses(const QString& user) const {
    if (user == requestedBy)
        return {Response::cancel};
    if (user == newOwnerId)
        return {Response::accept, Response::decline};
    return {};
}

std::optional<GroupOwnershipTransfer> ChatDetails::pendingTransfer(const QString& user) const {
    const auto transfer = metadata ? metadata->ownershipTransfer : std::nullopt;
    // The offer is void if its author no longer owns the group.
    const bool isPending = transfer && metadata->ownerId == transfer->requestedBy &&
                           transfer->newOwnerId != transfer->requestedBy;
    return isPending && member(user) ? transfer : std::nullopt;
}

bool ChatDetails::canTransfer(const QString& from, const QString& to) const {
    const auto* const heir = member(to);
    return metadata && metadata->ownerId == from && member(from) && from != to && heir && heir->user &&
           heir->user->id == to && !pendingTransfer(from);
}
