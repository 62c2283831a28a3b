#include "PersonalProfile.h"

#include "APIRequest.h"
#include "NetworkError.h"

#include <QCoreApplication>

namespace {

const auto profilePath = QStringLiteral("/users/me/profile");

Task<PersonalProfile> checked(Session session, APIRequest request) {
    auto profile = co_await session.read<PersonalProfile>(std::move(request));
    if (profile.userId != session.account.id)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return profile;
}

} // namespace

Task<PersonalProfile> personalProfile(Session session) {
    co_return co_await checked(session, {profilePath, HTTPMethod::get});
}

Task<PersonalProfile> saveProfileText(Session session, ProfileField::Field field, QString value) {
    const bool isTickle = field == ProfileField::tickle;
    // Agents can't be nudged.
    if ((isTickle && session.currentProfile().userType == 1) || (!isTickle && field != ProfileField::bio))
        throw NetworkError(NetworkError::Kind::unavailable);
    if (ProfileField::validation(field, value))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto text = ProfileField::normalized(field, value);
    auto profile = co_await checked(
        session, APIRequest(profilePath, HTTPMethod::patch).json({{isTickle ? "tickle_text" : "bio", text}}));
    if ((isTickle ? profile.tickleText : profile.bio).value_or(QString()) != text)
        throw NetworkError::serverError(
            QCoreApplication::translate("PersonalProfile", "Couldn’t confirm the change. Try again."));
    co_return profile;
}
