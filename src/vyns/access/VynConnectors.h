#pragma once

#include "RowModel.h"
#include "VynAccess.h"
#include "VynGrants.h"

/// The user's connectors, each to be given to an agent or taken back.
class VynConnectors : public VynAccess {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the agent.")

public:
    using Services = RowModel<VynGrants::Service, &VynGrants::Service::id>;
    ROWS(Services, services)

public:
    VynConnectors(Session session, ManagedVyn vyn)
        : session(std::move(session))
        , vyn(std::move(vyn)) {}

    /// Gives the service, or takes it back.
    Q_INVOKABLE void turn(int row);

private:
    Task<Show> load() override;
    Task<Show> turn(VynGrants::Service service);

    const Session session;
    const ManagedVyn vyn;
};
