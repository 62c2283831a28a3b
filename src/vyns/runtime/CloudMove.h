#pragma once

#include "Log.h"
#include "VynPlacement.h"
#include "VynProfile.h"

/// Moves an agent from a person's computer to one in the cloud. If that fails halfway, nothing is undone: the
/// next attempt continues from the state that the service reports.
class CloudMove {
public:
    /// Returns the agent's profile after the move. Throws if the agent isn't at `source` any more, where the
    /// person has seen it.
    static Task<VynProfile> run(VynIdentity vyn, VynProfile profile, VynPlacement source, Session session);

private:
    CloudMove(VynIdentity vyn, VynPlacement source, Session session);

    /// Returns a usable cloud computer of the agent, or creates one.
    Task<QUuid> prepare(std::optional<QString> assigned);
    /// Makes the agent run on this cloud computer.
    Task<> assignComputer(QUuid sandbox);
    /// Waits until the computer runs, and starts the agent there. Returns the id of its runtime client.
    Task<QString> start(QUuid sandbox);
    Task<QString> bootstrap(QUuid sandbox);
    Task<> resume(QUuid sandbox);
    Task<QString> engine(QUuid sandbox, QString client);
    Task<VynPlacement> placementAfterStart(QUuid sandbox);
    /// Returns the agent's profile. Throws unless the agent runs on this cloud computer.
    Task<VynProfile> confirmed(QUuid sandbox);
    /// Throws if the agent has been moved in the meantime. Call this before each change.
    Task<> checkSource();

    const VynIdentity vyn;
    const VynPlacement source;
    const Session session;
    const QString attempt;
    const Log log{"CloudMove"};
};
