#include "VynSchedulesModel.h"

#include "Clock.h"
#include "PartRegistry.h"
#include "SleepUntil.h"

void VynSchedulesModel::begin() {
    // The page is only offered for an agent with a chat.
    const auto vyn = info->vyn.value().identity().value_or(VynIdentity());
    keptSchedules = makeSharedDeletedLater<VynSchedules>(info->session, vyn, VynCLI::ofThisUser());
    keptSchedules->page = this;
    tasks = keptSchedules.get();
    keptSchedules->next.onChange(this, &VynSchedulesModel::awaitRun);
    load();
}

void VynSchedulesModel::load() {
    loading = keptSchedules->load();
}

void VynSchedulesModel::awaitRun() {
    if (const auto& run = keptSchedules->next.value())
        following.run(*run, [this, run = *run] { return follow(run); });
    else
        following.stop();
}

Task<> VynSchedulesModel::follow(QDateTime run) {
    co_await sleepUntil(run);
    // If the agent is switched off, the task doesn't run, so the pauses get longer.
    for (auto pause = 2s;; pause *= 2) {
        co_await sleepFor(pause);
        co_await keptSchedules->refresh();
    }
}

#include "moc_VynSchedulesModel.cpp"
