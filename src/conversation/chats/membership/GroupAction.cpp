#include "GroupAction.h"

#include "ChatDetails.h"
#include "NetworkError.h"

#include <algorithm>

namespace {

QString pathOf(GroupOwnershipTransfer::Response response) {
    using enum GroupOwnershipTransfer::Response;
    return response == accept ? "accept" : response == decline ? "decline" : "cancel";
}

} // namespace

bool GroupAction::isAllowed(const ChatDetails& details, const QString& account) const {
    if (!details.metadata || !details.metadata->ownerId)
        return false;
    if (kind == Kind::respond) {
        const auto pending = details.pendingTransfer(account);
        const auto answers = pending && pending == offer ? pending->responses(account)
                                                         : std::vector<GroupOwnershipTransfer::Response>();
        return std::ranges::find(answers, response) != answers.end();
    }
    if (!details.managesGroup(account))
        return false;
    const auto& owner = *details.metadata->ownerId;
    const auto* const member = details.member(value);
    switch (kind) {
    case Kind::transfer:
        return details.canTransfer(account, value);
    case Kind::role:
        return account == owner && value != owner && member && member->role == (on ? u"member" : u"admin");
    case Kind::remove:
        return value != owner && value != account && member;
    default:
        return true;
    }
}

bool GroupAction::isIncludedIn(const ChatDetails& details) const {
    if (!details.metadata)
        return false;
    const auto& group = *details.metadata;
    const auto* const member = details.member(value);
    switch (kind) {
    case Kind::transfer:
        return group.ownershipTransfer && group.ownershipTransfer->newOwnerId == value;
    case Kind::respond:
        return group.ownershipTransfer != offer &&
               group.ownerId == (response == GroupOwnershipTransfer::Response::accept ? offer->newOwnerId
                                                                                      : offer->requestedBy);
    case Kind::role:
        return member && member->role == (on ? u"admin" : u"member");
    case Kind::remove:
        return details.members && !member;
    case Kind::sending:
        return group.onlyAdminsCanSend == on;
    case Kind::adding:
        return group.onlyAdminsCanAdd == on;
    case Kind::everyone:
        return group.membersCanMentionAll == on;
    case Kind::joinPolicy:
        return group.joinPolicy == value;
    }
    Q_UNREACHABLE();
}

APIRequest GroupAction::request(const ChatDetails& details, const QString& account) const {
    if (!isAllowed(details, account))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto path = "/conversations/" + pathSegment(details.id);
    const auto member = path + "/members/" + pathSegment(value);
    const auto change = [&](const QJsonObject& body) {
        return APIRequest(path, HTTPMethod::patch).json(body);
    };
    switch (kind) {
    case Kind::transfer:
        return {path + "/transfer-ownership", HTTPMethod::post, Parameters{{"new_owner_id", value}}};
    case Kind::respond:
        return {path + "/ownership-transfer/" + pathSegment(offer->id) + "/" + pathOf(response),
                HTTPMethod::post};
    case Kind::role:
        return APIRequest(member + "/role", HTTPMethod::patch).json({{"role", on ? "admin" : "member"}});
    case Kind::remove:
        return {member, HTTPMethod::delete_};
    case Kind::sending:
        return change({{"only_admins_can_send", on}});
    case Kind::adding:
        return change({{"only_admins_can_add", on}});
    case Kind::everyone:
        return change({{"metadata", QJsonObject{{"members_can_mention_all", on}}}});
    case Kind::joinPolicy:
        if (!QStringList{"open_qr", "approval_required", "invite_disabled"}.contains(value))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        return APIRequest(path + "/join-policy", HTTPMethod::patch).json({{"join_policy", value}});
    }
    Q_UNREACHABLE();
}
