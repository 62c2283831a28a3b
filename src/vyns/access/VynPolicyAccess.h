#pragma once

#include "VynAccess.h"
#include "VynPolicy.h"

class VynInfoModel;

/// The policy and the visibility of an agent, for the page that changes both.
class VynPolicyAccess : public VynAccess {
    Q_OBJECT
public:
    VynPolicyAccess(Session session, QString agent)
        : session(std::move(session))
        , agent(std::move(agent)) {}

    /// As last loaded.
    ObservedValue<VynPolicy> policy;

    void changeSetting(VynPolicy::Setting setting, bool on);
    /// Changes the agent's visibility. The agent has to be the open one in `info`.
    void changeVisibility(const std::shared_ptr<VynInfoModel>& info, int visibility);

private:
    Task<Show> load() override;
    Task<Show> change(VynPolicy::Setting setting, bool on);
    static Task<Show> change(std::shared_ptr<VynInfoModel> info, int visibility);

    const Session session;
    const QString agent;
};
