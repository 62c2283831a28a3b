#pragma once

#include "VynAccess.h"
#include "VynContact.h"

/// An agent's contacts, and the accounts that it could invite.
class VynContacts : public VynAccess {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the agent.")
public:
    VynContacts(Session session, ManagedVyn vyn)
        : session(std::move(session))
        , vyn(std::move(vyn)) {}

    const Session session;
    const ManagedVyn vyn;
    /// As last loaded, sorted by name.
    ObservedValue<std::vector<VynContact>> contacts;

    /// Returns nothing if there is no such contact or if the contacts aren't loaded.
    std::optional<VynContact> find(const QString& id) const;
    void changeSetting(const QString& contact, ContactSetting setting, bool on);

private:
    Task<Show> load() override;
    Task<Show> apply(ContactEdit edit, QString contact);
};
