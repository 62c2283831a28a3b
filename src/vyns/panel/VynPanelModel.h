#pragma once

#include "ChatStore.h"
#include "ViewModel.h"
#include "VynInfoModel.h"

/// Makes what the panel of the user's agents shows, and reads ahead while it is open.
class VynPanelModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(ChatStore*, store)
    /// The chat whose agent it is about; null for all agents.
    OBSERVED(Conversation*, room)
    DERIVED(VynInfoModel*, info)

private:
    void begin() override;
    void readAhead();

    std::shared_ptr<VynInfoModel> own;
    QPropertyNotifier openChange;
    RunningTask reading;
    TaskScope scope;
};
