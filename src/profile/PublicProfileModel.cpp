#include "PublicProfileModel.h"

#include "NetworkError.h"
#include "ProfileLink.h"
#include "PublicProfilePreview.h"

void PublicProfileModel::load() {
    scope.start(read(store->session));
}

Task<> PublicProfileModel::read(Session session) {
    failed = false;
    try {
        Account account{.id = owner};
        if (!ownerName.value().isEmpty())
            account.username = ownerName;
        setProfile(co_await publicProfilePreview(session, account));
    } catch (const std::exception& failure) {
        if (NetworkError::is(failure, NetworkError::Kind::unavailable))
            unavailable = true;
        else
            failed = true;
    }
}

void PublicProfileModel::setProfile(const PublicProfilePreview& profile) {
    name = profile.user.name();
    username = profile.user.username.value_or(QString());
    photo = profile.user.avatarUrl.value_or(QString());
    showsVynBadge = profile.user.showsVynBadge();
    bio = profile.profile.bio.value_or(QString());
    const auto address = publicProfileLink(profile.user);
    link = address ? address->toString() : QString();
    loaded = true;
}

#include "moc_PublicProfileModel.cpp"
