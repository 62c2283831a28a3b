#pragma once

#include "VynAccess.h"
#include "VynRequests.h"

/// The open contact requests of an agent, for the page of its contacts.
class VynRequestList : public VynAccess {
    Q_OBJECT
public:
    VynRequestList(Session session, QString vyn)
        : session(std::move(session))
        , vyn(std::move(vyn)) {}

    /// As last loaded.
    ObservedValue<VynRequests> requests;

private:
    Task<Show> load() override;

    const Session session;
    const QString vyn;
};
