#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

struct PublicProfilePreview;

/// The public profile of the user or one of their agents.
class PublicProfileModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // These are set once.
    OBSERVED(ChatStore*, store)
    /// The id of the account.
    OBSERVED(QString, owner)
    /// The username of the account, or empty.
    OBSERVED(QString, ownerName)
    DERIVED(bool, loaded)
    DERIVED(QString, name)
    DERIVED(QString, username)
    DERIVED(QString, photo)
    DERIVED(bool, showsVynBadge)
    DERIVED(QString, bio)
    /// The web address of the profile, or empty.
    DERIVED(QString, link)
    /// The account has no public profile.
    DERIVED(bool, unavailable)
    DERIVED(bool, failed)

public:
    Q_INVOKABLE void load();

private:
    void begin() override { load(); }
    Task<> read(Session session);
    void setProfile(const PublicProfilePreview& profile);

    TaskScope scope;
};
