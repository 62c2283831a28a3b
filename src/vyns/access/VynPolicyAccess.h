#pragma once

#include "VynAccess.h"
#include "VynPolicy.h"

class VynInfoModel;

/// What an agent may do without asking, for the page that also says who finds it.
class VynPolicyAccess : public VynAccess {
    Q_OBJECT
public:
    VynPolicyAccess(Session session, QString agent)
        : session(std::move(session))
        , agent(std::move(agent)) {}

    /// As it was loaded last.
    ObservedValue<VynPolicy> policy;

    void turn(VynPolicy::Setting setting, bool on);
    /// The agent is the one that is open there.
    void show(const std::shared_ptr<VynInfoModel>& info, int visibility);

private:
    Task<Show> load() override;
    Task<Show> change(VynPolicy::Setting setting, bool on);
    static Task<Show> change(std::shared_ptr<VynInfoModel> info, int visibility);

    const Session session;
    const QString agent;
};
