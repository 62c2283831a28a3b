#include "GroupJoinRequest.h"

#include "ChatDetails.h"
#include "NetworkError.h"

QString GroupJoinRequest::path(const QString& conversationId) {
    return "/conversations/" + pathSegment(conversationId) + "/join-requests";
}

std::optional<Person> GroupJoinRequest::applicant() const {
    return user && user->id == userId ? user : std::nullopt;
}

APIRequest GroupJoinRequest::review(const ChatDetails& details, const QString& account, bool approve) const {
    if (details.id != conversationId || details.type != u"group" || !details.managesGroup(account) ||
        status != u"pending" || !applicant() || details.member(userId))
        throw NetworkError(NetworkError::Kind::unavailable);
    return APIRequest(path(conversationId) + "/" + id.toString(QUuid::WithoutBraces) + "/review",
                      HTTPMethod::post)
        .json({{"action", approve ? "approve" : "reject"}});
}

bool GroupJoinRequest::confirms(const GroupJoinRequest& reviewed, bool approved) const {
    return id == reviewed.id && conversationId == reviewed.conversationId && userId == reviewed.userId &&
           status == (approved ? u"approved" : u"rejected");
}
