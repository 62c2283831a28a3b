#include "GroupExit.h"

#include "ChatDetails.h"
#include "NetworkError.h"

APIRequest exitRequest(GroupExit exit, const ChatDetails& details, const QString& account) {
    const auto owner = details.metadata ? details.metadata->ownerId : std::nullopt;
    const bool isOwner = owner == account;
    if (!owner || !details.member(account) || isOwner != (exit == GroupExit::disband))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto path = "/conversations/" + pathSegment(details.id);
    return isOwner ? APIRequest(path, HTTPMethod::delete_) : APIRequest(path + "/leave", HTTPMethod::post);
}
