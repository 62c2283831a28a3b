#pragma once

#include "SharedPromise.h"
#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynSchedules.h"

/// The scheduled tasks on the page of an agent. They are loaded whenever the page opens.
class VynSchedulesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once, when an agent is open in it.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynSchedules*, tasks)

public:
    ~VynSchedulesModel() override { loading.cancel(); }

    Q_INVOKABLE void load();

protected:
    void begin() override;

private:
    void awaitRun();
    /// Waits until `run`, and then updates the status of the tasks until it contains the next run.
    Task<> follow(QDateTime run);

    std::shared_ptr<VynSchedules> keptSchedules;
    RunningTask loading;
    KeyedTask<QDateTime> following;
};
