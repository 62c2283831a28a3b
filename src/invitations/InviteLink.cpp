#include "InviteLink.h"

#include "Dates.h"
#include "Hosts.h"
#include "NetworkError.h"
#include "Translated.h"

#include <QRegularExpression>

namespace {

QString webAddress(const QString& kind, const QString& code) {
    return "https://" + Hosts::current().web + "/" + kind + "/" + code;
}

/// Returns nothing if the code or the date of expiry is invalid.
std::optional<InviteLink> linkTo(const QString& code, const std::optional<QString>& end) {
    static const QRegularExpression rule(QRegularExpression::anchoredPattern("[A-Za-z0-9_-]+"));
    const auto expires = end ? dateFromIso(*end) : std::nullopt;
    if (!rule.match(code).hasMatch() || (end && !expires))
        return std::nullopt;
    return InviteLink{.expires = expires};
}

QString groupPath(const QString& chat) {
    return "/conversations/" + pathSegment(chat) + "/invite-code";
}

} // namespace

std::optional<InviteLink> InviteLink::Personal::link(const QString& account, const QDateTime& now) const {
    auto link = linkTo(code, expiresAt);
    if (creatorId != account || !isValid || targetEmail || note || !link || !link->isValidAt(now))
        return std::nullopt;
    link->address = webAddress("invite", code);
    link->code = link->address;
    link->explanation = translated("One person can use this invitation to join Vyn OS.");
    return link;
}

std::optional<InviteLink> InviteLink::Group::link(const QString& chat) const {
    auto link = inviteCode ? linkTo(*inviteCode, inviteCodeExpiresAt) : std::nullopt;
    if (conversationId != chat || (invitesEnabled && !link))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    if (!invitesEnabled)
        return std::nullopt;
    link->address = webAddress("join", *inviteCode);
    link->code = "vynos://join/" + *inviteCode;
    link->explanation = joinPolicy == u"approval_required"
                            ? translated("An admin must approve each request to join.")
                            : translated("Anyone with this link can join the group.");
    return link;
}

APIRequest InviteLink::personal() {
    return {"/invitations", HTTPMethod::get, Parameters{{"include_claimed", "false"}}};
}

APIRequest InviteLink::newPersonal() {
    return APIRequest("/invitations", HTTPMethod::post).json({});
}

APIRequest InviteLink::ofGroup(const QString& chat) {
    return {groupPath(chat), HTTPMethod::get};
}

APIRequest InviteLink::renewed(const QString& chat) {
    return {groupPath(chat), HTTPMethod::post};
}
