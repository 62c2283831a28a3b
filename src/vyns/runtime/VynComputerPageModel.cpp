#include "VynComputerPageModel.h"

#include "VynCreation.h"

void VynComputerPageModel::begin() {
    computer = store->session.get<VynCreation>().computer(*vyn.value().identity());
    computer->check();
}

#include "moc_VynComputerPageModel.cpp"
