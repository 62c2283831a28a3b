#include "VynSchedulesModel.h"

#include "Belongings.h"

void VynSchedulesModel::begin() {
    // The page is only offered for an agent with a chat.
    const auto vyn = info->vyn.value().identity().value_or(VynIdentity());
    held = makeForViews<VynSchedules>(info->session, vyn, VynCLI::ofThisUser());
    tasks = held.get();
    load();
}

void VynSchedulesModel::load() {
    loading = held->load();
}

#include "moc_VynSchedulesModel.cpp"
