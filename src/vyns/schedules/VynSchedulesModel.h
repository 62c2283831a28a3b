#pragma once

#include "Answer.h"
#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynSchedules.h"

/// The page of an agent's scheduled tasks, which are read whenever the page opens.
class VynSchedulesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// With the agent that is open. It stays as it is.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynSchedules*, tasks)

public:
    ~VynSchedulesModel() override { loading.cancel(); }

    Q_INVOKABLE void load();

protected:
    void begin() override;

private:
    void awaitRun();
    /// Looks what has come of the tasks that were to run then, until they say when they run next.
    Task<> follow(QDateTime run);

    std::shared_ptr<VynSchedules> held;
    RunningTask loading;
    QPropertyNotifier change;
    KeyedTask<QDateTime> following;
};
