#pragma once

#include "ChatStore.h"
#include "ViewModel.h"
#include "VynInfoModel.h"

/// Creates the `VynInfoModel` of the panel, and loads the data of an open agent's pages in advance.
class VynPanelModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(ChatStore*, store)
    /// The chat whose agent is shown, or null to list all agents.
    OBSERVED(Conversation*, conversation)
    DERIVED(VynInfoModel*, info)

private:
    void begin() override;
    void readAhead();

    std::shared_ptr<VynInfoModel> own;
    RunningTask reading;
    TaskScope scope;
};
