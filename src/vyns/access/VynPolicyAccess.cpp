#include "VynPolicyAccess.h"

#include "PendingWork.h"
#include "VynInfoModel.h"

Task<VynAccess::Show> VynPolicyAccess::load() {
    co_await session.get<PendingWork>().changesEnded();
    co_return [this, response = co_await VynPolicy::load(agent, session)] { policy = response; };
}

void VynPolicyAccess::changeSetting(VynPolicy::Setting setting, bool on) {
    VynAccess::change([this, setting, on] { return change(setting, on); });
}

Task<VynAccess::Show> VynPolicyAccess::change(VynPolicy::Setting setting, bool on) {
    co_return [this, response = co_await VynPolicy::change(policy, setting, on, agent, session)] {
        policy = response;
    };
}

void VynPolicyAccess::changeVisibility(const std::shared_ptr<VynInfoModel>& info, int visibility) {
    VynAccess::change([info, visibility] { return change(info, visibility); });
}

Task<VynAccess::Show> VynPolicyAccess::change(std::shared_ptr<VynInfoModel> info, int visibility) {
    std::exception_ptr failure;
    try {
        co_await info->setVisibility(visibility);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (failure) {
        // Reload the agents, so that the page shows the current visibility.
        co_await info->reload();
        std::rethrow_exception(failure);
    }
    co_return [] {};
}

#include "moc_VynPolicyAccess.cpp"
