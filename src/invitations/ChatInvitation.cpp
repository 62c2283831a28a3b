#include "ChatInvitation.h"

#include "Dates.h"
#include "IdText.h"
#include "NetworkError.h"
#include "Translated.h"

#include <algorithm>

QString ChatInvitation::path(const QUuid& id) {
    return "/conversations/invitations/" + id.toString(QUuid::WithoutBraces);
}

APIRequest ChatInvitation::request(Action action, const QUuid& id) {
    switch (action) {
    case Action::join:
        return {path(id) + "/accept", HTTPMethod::post};
    case Action::decline:
        return {path(id) + "/decline", HTTPMethod::post};
    default:
        return {path(id), HTTPMethod::delete_};
    }
}

APIRequest ChatInvitation::list(const std::optional<QString>& sentIn) {
    const auto query = sentIn ? Parameters{{"direction", "sent"}, {"conversation_id", *sentIn}}
                              : Parameters{{"direction", "received"}};
    return {"/conversations/invitations", HTTPMethod::get, query};
}

QString ChatInvitation::groupName() const {
    return group.name && !group.name->isEmpty() ? *group.name : translated("Group chat");
}

QString ChatInvitation::label(Action action) const {
    switch (action) {
    case Action::join:
        return requiresApproval == true ? translated("Request to Join") : translated("Join");
    case Action::decline:
        return translated("Decline");
    default:
        return translated("Withdraw");
    }
}

ChatInvitation::State ChatInvitation::state(const QString& viewer, const QDateTime& now) const {
    const State unavailable{translated("Invitation unavailable"), {}};
    if (viewer != invitee.id && viewer != inviter.id)
        return unavailable;
    if (status == u"accepted")
        return {outcome == u"requested" ? translated("Request sent") : translated("Joined"), {}};
    const auto end = dateFromIso(expiresAt);
    if ((status != u"pending" && status != u"declined") || !end || *end <= now)
        return unavailable;
    if (viewer == inviter.id)
        return {translated("Invitation sent"), {Action::withdraw}};
    if (status == u"declined")
        return {translated("Declined"), {Action::join}};
    return {translated("Group invitation"), {Action::join, Action::decline}};
}

bool ChatInvitation::offers(Action action, const QString& viewer, const QDateTime& now) const {
    return std::ranges::count(state(viewer, now).actions, action) > 0;
}

std::optional<Person> ChatInvitation::party(const QString& viewer, const std::optional<QString>& sentIn,
                                            const QDateTime& now) const {
    const auto& own = sentIn ? inviter : invitee;
    if (status != u"pending" || !conversationId || !isID(*conversationId) ||
        state(viewer, now).actions.empty() || inviter.id == invitee.id || own.id != viewer ||
        (sentIn && conversationId != sentIn))
        return std::nullopt;
    return sentIn ? invitee : inviter;
}

std::optional<QString> ChatInvitation::joinedGroup(const Acceptance& acceptance) const {
    if (conversationId != acceptance.conversationId || acceptance.joined == acceptance.requested)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return acceptance.joined ? conversationId : std::nullopt;
}

ChatInvitation::Acceptance ChatInvitation::proven(const ChatInvitation& fresh) const {
    const bool isSame = fresh.id == id && conversationId && fresh.conversationId == conversationId &&
                        fresh.invitee.id == invitee.id && fresh.inviter.id == inviter.id;
    const bool joined = fresh.outcome == u"joined";
    if (!isSame || fresh.status != u"accepted" || (!joined && fresh.outcome != u"requested"))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return {.conversationId = *conversationId, .joined = joined, .requested = !joined};
}
