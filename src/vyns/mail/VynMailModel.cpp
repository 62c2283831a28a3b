#include "VynMailModel.h"

#include "Belongings.h"

VynMailModel::~VynMailModel() {
    // What only the page was to show interests nobody now; what the person has begun goes on.
    if (held)
        held->leavePage();
}

void VynMailModel::begin() {
    held = makeForViews<VynMail>(info->session, info->vyn);
    mail = held.get();
    held->refresh();
}

#include "moc_VynMailModel.cpp"
