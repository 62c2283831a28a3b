#pragma once

#include "Log.h"
#include "VynPlacement.h"
#include "VynProfile.h"

/// Moves an agent from a person's computer to one in the cloud. Nothing is undone when it stops halfway: the
/// next one goes on from what the service tells then.
class CloudMove {
public:
    /// `source` is where the person saw the agent. Gives its profile after the move.
    static Task<VynProfile> run(VynIdentity vyn, VynProfile profile, VynPlacement source, Session session);

private:
    CloudMove(VynIdentity vyn, VynPlacement source, Session session);

    /// A computer of the agent's that can be used, or a new one.
    Task<QUuid> prepare(std::optional<QString> assigned);
    /// Has the agent run there.
    Task<> settle(QUuid sandbox);
    /// Gives the agent's program there, once the computer runs.
    Task<QString> start(QUuid sandbox);
    Task<QString> bootstrap(QUuid sandbox);
    Task<> resume(QUuid sandbox);
    Task<QString> engine(QUuid sandbox, QString client);
    Task<VynPlacement> placementAfterStart(QUuid sandbox);
    /// Throws unless the agent runs there.
    Task<VynProfile> confirmed(QUuid sandbox);
    /// Before anything is changed: throws when somebody else has moved the agent.
    Task<> checkSource();

    const VynIdentity vyn;
    const VynPlacement source;
    const Session session;
    const QString attempt;
    const Log log{"CloudMove"};
};
