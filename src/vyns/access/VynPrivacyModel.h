#pragma once

#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynPolicyAccess.h"

/// Who finds an agent, and what it may do without asking.
class VynPrivacyModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// With the agent that is open. It stays as it is.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynAccess*, access)
    /// Who can be chosen, and who is.
    DERIVED(QStringList, audiences)
    DERIVED(int, audience)
    /// In the order of `VynPolicy::Setting`.
    DERIVED(QList<bool>, settings)

public:
    Q_INVOKABLE void choose(int audience);
    Q_INVOKABLE void turn(int setting, bool on);

protected:
    void begin() override;

private:
    /// As the service numbers them.
    std::vector<int> offered() const;

    std::shared_ptr<VynPolicyAccess> policy;
};
