#pragma once

#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynMail.h"

/// The mailbox on the page of an agent. It is loaded whenever the page opens.
class VynMailModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once, when an agent is open in it.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynMail*, mail)

public:
    ~VynMailModel() override;

protected:
    void begin() override;

private:
    std::shared_ptr<VynMail> keptMail;
};
