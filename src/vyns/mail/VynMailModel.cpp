#include "VynMailModel.h"

#include "PartRegistry.h"

VynMailModel::~VynMailModel() {
    // Ignore results that only the page would have shown. Turning mail on or off continues.
    if (held)
        held->leavePage();
}

void VynMailModel::begin() {
    held = makeSharedDeletedLater<VynMail>(info->session, info->vyn);
    mail = held.get();
    held->refresh();
}

#include "moc_VynMailModel.cpp"
