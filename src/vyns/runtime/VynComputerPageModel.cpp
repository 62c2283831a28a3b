#include "VynComputerPageModel.h"

#include "VynCreation.h"

void VynComputerPageModel::begin() {
    const auto agent = vyn.value().identity();
    if (!agent)
        return;
    computer = store->session.get<VynCreation>().computer(*agent);
    computer->check();
}

#include "moc_VynComputerPageModel.cpp"
