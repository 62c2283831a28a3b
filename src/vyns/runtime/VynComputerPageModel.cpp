#include "VynComputerPageModel.h"

#include "VynCreation.h"

void VynComputerPageModel::begin() {
    computer = store->session.get<VynCreation>().computer(vyn);
    computer->check();
}

#include "moc_VynComputerPageModel.cpp"
