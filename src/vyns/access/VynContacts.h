#pragma once

#include "VynAccess.h"
#include "VynContact.h"

/// Whom an agent has to do with.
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
    /// As they were loaded last, in the order of their names.
    ObservedValue<std::vector<VynContact>> contacts;

    /// None while they aren't loaded, too.
    std::optional<VynContact> find(const QString& id) const;
    void turn(const QString& contact, ContactSetting setting, bool on);

private:
    Task<Show> load() override;
    Task<Show> apply(ContactEdit edit, QString contact);
};
