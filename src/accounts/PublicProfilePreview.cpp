#include "PublicProfilePreview.h"

#include "NetworkError.h"
#include "ProfileField.h"

Task<PublicProfilePreview> publicProfilePreview(Session session, Account account) {
    const auto check = [&session] {
        checkCancelled();
        if (!session.isCurrent())
            throw Interrupted();
    };
    check();
    const auto username = account.username;
    if (!username || ProfileField::validation(ProfileField::username, *username) ||
        ProfileField::normalized(ProfileField::username, *username) != *username)
        throw NetworkError(NetworkError::Kind::unavailable);

    const auto preview = co_await session.network()->request<PublicProfilePreview>(
        {.path = "/users/public/" + pathSegment(*username)});
    check();
    // The person may have changed their own username during the request.
    if (account.id == session.account.id && session.currentProfile().username != username)
        throw Interrupted();
    if (preview.user.id != account.id || preview.profile.userId != account.id || !preview.user.username ||
        preview.user.username->toLower() != username->toLower())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return preview;
}
