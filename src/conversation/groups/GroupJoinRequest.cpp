#include "GroupJoinRequest.h"

#include "ChatDetails.h"
#include "ChatEvent.h"
#include "NetworkError.h"

namespace {

QString pathOf(const QString& conversationId) {
    return "/conversations/" + pathSegment(conversationId) + "/join-requests";
}

} // namespace

Task<std::vector<GroupJoinRequest>> GroupJoinRequest::load(Session session, QString conversationId) {
    auto list = co_await session.read<std::vector<GroupJoinRequest>>(
        APIRequest(pathOf(conversationId), HTTPMethod::get));
    std::erase_if(list, [](const GroupJoinRequest& request) { return request.status != u"pending"; });
    co_return list;
}

bool GroupJoinRequest::mayChange(const ChatEvent& event) {
    return event.type == u"notification.created" || event.type == u"inbox.updated" ||
           event.type == u"connected";
}

std::optional<Person> GroupJoinRequest::applicant() const {
    return user && user->id == userId ? user : std::nullopt;
}

APIRequest GroupJoinRequest::review(const ChatDetails& details, const QString& account, bool approve) const {
    if (details.id != conversationId || details.type != u"group" || !details.managesGroup(account) ||
        status != u"pending" || !applicant() || details.member(userId))
        throw NetworkError(NetworkError::Kind::unavailable);
    return APIRequest(pathOf(conversationId) + "/" + id.toString(QUuid::WithoutBraces) + "/review",
                      HTTPMethod::post)
        .json({{"action", approve ? "approve" : "reject"}});
}

bool GroupJoinRequest::confirms(const GroupJoinRequest& reviewed, bool approved) const {
    return id == reviewed.id && conversationId == reviewed.conversationId && userId == reviewed.userId &&
           status == (approved ? u"approved" : u"rejected");
}
