#include "VynMailModel.h"

#include "PartRegistry.h"

VynMailModel::~VynMailModel() {
    // Ignore results that only the page would have shown. Turning mail on or off continues.
    if (keptMail)
        keptMail->leavePage();
}

void VynMailModel::begin() {
    keptMail = makeSharedDeletedLater<VynMail>(info->session, info->vyn);
    mail = keptMail.get();
    keptMail->refresh();
}

#include "moc_VynMailModel.cpp"
