#include "VynSchedulesModel.h"

#include "Clock.h"
#include "PartRegistry.h"
#include "SleepUntil.h"

void VynSchedulesModel::begin() {
    // The page is only offered for an agent with a chat.
    const auto vyn = info->vyn.value().identity().value_or(VynIdentity());
    held = makeSharedDeletedLater<VynSchedules>(info->session, vyn, VynCLI::ofThisUser());
    held->page = this;
    tasks = held.get();
    change = held->next.addNotifier([this] { awaitRun(); });
    load();
}

void VynSchedulesModel::load() {
    loading = held->load();
}

void VynSchedulesModel::awaitRun() {
    if (const auto& run = held->next.value())
        following.run(*run, [this, run = *run] { return follow(run); });
    else
        following.stop();
}

Task<> VynSchedulesModel::follow(QDateTime run) {
    co_await sleepUntil(run);
    // If the agent is switched off, the task doesn't run, so the pauses get longer.
    for (auto pause = 2s;; pause *= 2) {
        co_await sleepFor(pause);
        co_await held->refresh();
    }
}

#include "moc_VynSchedulesModel.cpp"
