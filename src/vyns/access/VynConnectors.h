#pragma once

#include "RowModel.h"
#include "VynAccess.h"
#include "VynGrants.h"

/// The user's connectors, and whether an agent may use each of them.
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

    /// Grants or revokes the connector in this row.
    Q_INVOKABLE void toggleConnector(int row);

private:
    Task<Show> load() override;
    Task<Show> toggleConnector(VynGrants::Service service);

    const Session session;
    const ManagedVyn vyn;
};
