#pragma once

#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynPolicyAccess.h"

/// The content of `VynPrivacyPage`: who can find an agent, and what it may do without asking.
class VynPrivacyModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once, when an agent is open in it.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynAccess*, access)
    /// The choices for who can find the agent, and the index of the current one.
    DERIVED(QStringList, audiences)
    DERIVED(int, audience)
    /// In the order of `VynPolicy::Setting`.
    DERIVED(QList<bool>, settings)

public:
    Q_INVOKABLE void choose(int audience);
    Q_INVOKABLE void changeSetting(int setting, bool on);

protected:
    void begin() override;

private:
    /// The visibilities that can be chosen, as the service numbers them.
    std::vector<int> offered() const;

    std::shared_ptr<VynPolicyAccess> policy;
};
