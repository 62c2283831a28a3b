#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

struct PublicProfilePreview;

/// A profile as anyone sees it: the person's own, or that of one of their agents.
class PublicProfileModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // They stay as they are.
    OBSERVED(ChatStore*, store)
    /// Whose profile it is.
    OBSERVED(QString, owner)
    /// The owner's username; empty for none.
    OBSERVED(QString, ownerName)
    DERIVED(bool, loaded)
    DERIVED(QString, name)
    DERIVED(QString, username)
    DERIVED(QString, photo)
    DERIVED(bool, showsVynBadge)
    DERIVED(QString, bio)
    /// The profile's address; empty where it has none.
    DERIVED(QString, link)
    /// There is no public profile.
    DERIVED(bool, unavailable)
    DERIVED(bool, failed)

public:
    Q_INVOKABLE void load();

private:
    void begin() override { load(); }
    Task<> read(Session session);
    void take(const PublicProfilePreview& profile);

    TaskScope scope;
};
