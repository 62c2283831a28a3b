#include "MacSession.h"

#include "AskReplyLinks.h"
#include "GroupAvatars.h"
#include "NetworkError.h"
#include "ProfileField.h"
#include "PublicProfilePreview.h"
#include "RecentChats.h"
#include "VynReplyRetries.h"

MacSession::MacSession(AppStateViewModel& auth, Account account)
    : auth(&auth)
    , id(auth.sessionID)
    , account(std::move(account))
    , vynRetries(std::make_shared<VynReplyRetries>())
    , groupAvatars(std::make_shared<GroupAvatars>())
    , links(std::make_shared<AskReplyLinks>(this->account.id)) {
    if (auth.signedIn)
        cache = std::make_shared<RecentChats>(this->account.id);
}

std::shared_ptr<RecentChats> MacSession::recent() const {
    return auth->sessionID.value() == id ? cache : nullptr;
}

bool MacSession::isCurrent() const {
    const auto active = auth->account();
    return auth->sessionID.value() == id && active && active->id == account.id;
}

std::optional<QString> MacSession::token() const {
    return isCurrent() ? std::optional(auth->tokens()->accessToken) : std::nullopt;
}

Account MacSession::currentProfile() const {
    return isCurrent() ? *auth->account() : account;
}

AppAppearance* MacSession::appearance() const {
    return isCurrent() ? auth->appearance.value() : nullptr;
}

void MacSession::checkCurrent() const {
    checkCancelled();
    if (!isCurrent())
        throw Cancelled();
}

Task<> MacSession::perform(Endpoint request) const {
    co_await read<Acknowledgement>(std::move(request));
}

Task<PublicProfilePreview> MacSession::publicProfilePreview(Account account) const {
    const auto session = *this;
    session.checkCurrent();
    const auto username = account.username;
    if (!username || ProfileField::validation(ProfileField::username, *username) ||
        ProfileField::normalized(ProfileField::username, *username) != *username)
        throw NetworkError(NetworkError::Kind::unavailable);

    const auto preview = co_await session.auth->publicProfile(*username);
    session.checkCurrent();
    // The own name may have changed while the service answered.
    if (account.id == session.account.id && session.currentProfile().username != username)
        throw Cancelled();
    if (preview.user.id != account.id || preview.profile.userId != account.id || !preview.user.username ||
        preview.user.username->toLower() != username->toLower())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return preview;
}
