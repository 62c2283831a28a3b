#include "SentInvitationsModel.h"

#include "SentInvitations.h"

void SentInvitationsModel::begin() {
    count.setBinding([this] { return room->get<SentInvitations>().count.value(); });
}

void SentInvitationsModel::dismiss() {
    room->get<SentInvitations>().count = 0;
}

#include "moc_SentInvitationsModel.cpp"
