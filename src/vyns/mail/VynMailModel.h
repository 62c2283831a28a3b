#pragma once

#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynMail.h"

/// The page of an agent's mailbox, which is read whenever the page opens.
class VynMailModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// With the agent that is open. It stays as it is.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynMail*, mail)

public:
    ~VynMailModel() override;

protected:
    void begin() override;

private:
    std::shared_ptr<VynMail> held;
};
